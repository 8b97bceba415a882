import { now } from '#common/time/clock.ts'

/** Returns the current frame of the camera's video as a JPEG file. */
export async function captureVideoFrame(video: HTMLVideoElement): Promise<File> {
  const canvas = new OffscreenCanvas(video.videoWidth, video.videoHeight)
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })
  const time = now()
  return new File([picture], `IMG_${time}.jpg`, { type: picture.type, lastModified: time })
}
