import { untilEvent, withMedia } from './load_media.ts'
import { uploadFiles } from './upload.ts'

const longestSide = 1080

/** Makes the still picture of a film. The browser does it, since it knows more kinds of film than the core. */
export const VideoThumbnailHelper = {
  /** The path of a JPEG that waits to be saved; empty when the browser can't read the film. */
  async getThumbnail(film: Blob | string, name: string): Promise<string> {
    try {
      const still = await withMedia(document.createElement('video'), film, 'loadeddata', drawStill)
      const [picked] = await uploadFiles([new File([still], `thumbnail_${name}.jpeg`)])
      return picked?.path ?? ''
    } catch {
      return ''
    }
  },
}

async function drawStill(video: HTMLVideoElement): Promise<Blob> {
  // Many films begin in black.
  if (video.duration > 0) {
    const shown = untilEvent(video, 'seeked')
    video.currentTime = Math.min(1, video.duration / 4)
    await shown
  }
  const { videoWidth, videoHeight } = video
  const scale = Math.min(1, longestSide / Math.max(videoWidth, videoHeight))
  const canvas = new OffscreenCanvas(Math.round(videoWidth * scale), Math.round(videoHeight * scale))
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
}
