import { createReadStream } from 'node:fs'
import { open, readFile, stat, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { readEmbeddedVideoInfo, writeEmbeddedVideoInfo } from './embedded_video_xmp.ts'
import { replaceXmp } from './replace_xmp.ts'

/** Where a photo contains its video, and in which format. `type` and `version` are 0 if it has no video. */
interface LivePhotoInfo {
  readonly type: number
  readonly version: number
  /** Position in bytes at which the video begins in the photo's file. */
  readonly videoOffset: number
  /** The time in the video at which the picture was taken, in microseconds. */
  readonly videoPresentationTimestampUs: number
  readonly isMotionPhotoVersion: boolean
}

interface Parts {
  readonly imgPath: string
  readonly videoPath: string
}

/** Reads and writes live photos: JPEG or HEIC files in which a short video follows the picture. */
export const SarnicLivePhoto = {
  async isLivePhotoFile(path: string): Promise<boolean> {
    return (await findVideo(path)).type !== 0
  },

  /** Writes the picture and the video of a live photo into two files. If the photo has no video, nothing is written. */
  async decodeLivePhoto(srcPath: string, { imgPath, videoPath }: Parts): Promise<LivePhotoInfo> {
    const info = await findVideo(srcPath)
    if (info.type === 0) return info
    const copy = (target: string, range: { start?: number; end?: number }) =>
      writeAtomically(target, (file) => writeFile(file, createReadStream(srcPath, range)))
    await copy(imgPath, { end: info.videoOffset - 1 })
    await copy(videoPath, { start: info.videoOffset })
    return info
  },

  /** Joins a picture and a video into one live photo. If both come from the same live photo, the result is identical to it. */
  async mergeLivePhoto({ imgPath, videoPath }: Parts, time: number, outPath: string): Promise<void> {
    const { size: length } = await stat(videoPath)
    const { type, videoOffset } = await findVideo(imgPath)
    const file = await readFile(imgPath)
    const picture = type === 0 ? file : file.subarray(0, videoOffset)
    const { format, xmpAsString = '' } = await sharp(picture).metadata()
    if (format !== 'jpeg') throw new Error('Only a JPEG can contain a video')
    const hasInfo = readEmbeddedVideoInfo(xmpAsString)?.length === length
    const photoWithInfo = hasInfo
      ? picture
      : replaceXmp(picture, writeEmbeddedVideoInfo(xmpAsString, { length, time }))
    await writeAtomically(outPath, async (file) => {
      await writeFile(file, photoWithInfo)
      await writeFile(file, createReadStream(videoPath))
    })
  },
}

const noVideo: LivePhotoInfo = {
  type: 0,
  version: 0,
  videoOffset: 0,
  videoPresentationTimestampUs: 0,
  isMotionPhotoVersion: false,
}

/**
 * Finds the video in a live photo. Checks that the video really exists: photo editors often remove it without updating the
 * information about it.
 */
async function findVideo(path: string): Promise<LivePhotoInfo> {
  const info = readEmbeddedVideoInfo(await readXmp(path).catch(() => ''))
  if (!info) return noVideo
  const { size } = await stat(path)
  const videoOffset = size - info.length
  if (videoOffset <= 0 || !(await isVideoAt(path, videoOffset))) return noVideo
  return {
    type: 1,
    version: info.version,
    videoOffset,
    videoPresentationTimestampUs: info.time,
    isMotionPhotoVersion: info.version === 2,
  }
}

/** Returns the XMP data of a photo. */
async function readXmp(path: string): Promise<string> {
  if (ImageUtils.isHeicOrHeif(path)) {
    // In a HEIC file, the XMP data are plain text at any position.
    const photo = await readFile(path)
    const [start, end] = [photo.indexOf('<x:xmpmeta'), photo.indexOf('</x:xmpmeta>')]
    return start < 0 ? '' : photo.toString('utf8', start, end)
  }
  const { format, xmpAsString = '' } = await sharp(path).metadata()
  return format === 'jpeg' ? xmpAsString : ''
}

async function isVideoAt(path: string, position: number): Promise<boolean> {
  const file = await open(path)
  try {
    const { buffer } = await file.read(Buffer.alloc(4), 0, 4, position + 4)
    return buffer.toString('latin1') === 'ftyp'
  } finally {
    await file.close()
  }
}
