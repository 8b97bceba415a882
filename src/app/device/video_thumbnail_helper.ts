import { uploadFiles } from './upload.ts'
import { untilEvent, withLoadedMedia } from './with_loaded_media.ts'

const maxSide = 1080

/** Creates a video's thumbnail. The browser does it, because it knows more video formats than the core. */
export const VideoThumbnailHelper = {
  /**
   * Returns the path of the thumbnail, a JPEG that isn't stored in the diary yet. The path is empty if the browser can't read
   * the video.
   */
  async getThumbnail(video: Blob | string, name: string): Promise<string> {
    try {
      const thumbnail = await withLoadedMedia(
        document.createElement('video'),
        video,
        'loadeddata',
        drawThumbnail,
      )
      const [uploaded] = await uploadFiles([new File([thumbnail], `thumbnail_${name}.jpeg`)])
      return uploaded?.path ?? ''
    } catch {
      return ''
    }
  },
}

async function drawThumbnail(video: HTMLVideoElement): Promise<Blob> {
  // Takes a picture from a little later in the video, because many videos begin with a black one.
  if (video.duration > 0) {
    const seeked = untilEvent(video, 'seeked')
    video.currentTime = Math.min(1, video.duration / 4)
    await seeked
  }
  const { videoWidth, videoHeight } = video
  const scale = Math.min(1, maxSide / Math.max(videoWidth, videoHeight))
  const canvas = new OffscreenCanvas(Math.round(videoWidth * scale), Math.round(videoHeight * scale))
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
}
