import { createReadStream } from 'node:fs'
import { open, readFile, stat, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { readEmbeddedVideoInfo, withEmbeddedVideoInfo } from './embedded_video_info.ts'
import { withXmp } from './with_xmp.ts'

/** How a photo carries its film. Type and version 0 mean that it has none. */
export interface LivePhotoInfo {
  readonly type: number
  readonly version: number
  /** Where the film begins in the file. */
  readonly videoOffset: number
  /** The moment of the film that the picture shows. */
  readonly videoPresentationTimestampUs: number
  readonly isMotionPhotoVersion: boolean
}

interface Parts {
  readonly imgPath: string
  readonly videoPath: string
}

/** Photos that move: a JPEG or HEIC file with a short film behind its picture. */
export const SarnicLivePhoto = {
  async isLivePhotoFile(path: string): Promise<boolean> {
    return (await examine(path)).type !== 0
  },

  /** Takes the picture and the film apart. An ordinary photo has nothing to take apart: then no file is written. */
  async decodeLivePhoto(srcPath: string, { imgPath, videoPath }: Parts): Promise<LivePhotoInfo> {
    const info = await examine(srcPath)
    if (info.type === 0) return info
    const copy = (target: string, range: { start?: number; end?: number }) =>
      writeAtomically(target, (file) => writeFile(file, createReadStream(srcPath, range)))
    await copy(imgPath, { end: info.videoOffset - 1 })
    await copy(videoPath, { start: info.videoOffset })
    return info
  },

  /** Puts both together again. What came out of one file becomes that file, byte for byte. */
  async mergeLivePhoto({ imgPath, videoPath }: Parts, time: number, outPath: string): Promise<void> {
    const { size: length } = await stat(videoPath)
    const { type, videoOffset } = await examine(imgPath)
    const whole = await readFile(imgPath)
    const picture = type === 0 ? whole : whole.subarray(0, videoOffset)
    const { format, xmpAsString = '' } = await sharp(picture).metadata()
    if (format !== 'jpeg') throw new Error('Only a JPEG can carry a film')
    const isMarked = readEmbeddedVideoInfo(xmpAsString)?.length === length
    const marked = isMarked ? picture : withXmp(picture, withEmbeddedVideoInfo(xmpAsString, { length, time }))
    await writeAtomically(outPath, async (file) => {
      await writeFile(file, marked)
      await writeFile(file, createReadStream(videoPath))
    })
  },
}

const ordinary: LivePhotoInfo = {
  type: 0,
  version: 0,
  videoOffset: 0,
  videoPresentationTimestampUs: 0,
  isMotionPhotoVersion: false,
}

/** Believes the marks only where a film really begins: whoever edits a photo often cuts it off and leaves them. */
async function examine(path: string): Promise<LivePhotoInfo> {
  const marks = readEmbeddedVideoInfo(await descriptionOf(path).catch(() => ''))
  if (!marks) return ordinary
  const { size } = await stat(path)
  const videoOffset = size - marks.length
  if (videoOffset <= 0 || !(await isFilmAt(path, videoOffset))) return ordinary
  return {
    type: 1,
    version: marks.version,
    videoOffset,
    videoPresentationTimestampUs: marks.time,
    isMotionPhotoVersion: marks.version === 2,
  }
}

/** What a photo says of itself, as XMP. */
async function descriptionOf(path: string): Promise<string> {
  if (ImageUtils.isHeicOrHeif(path)) {
    // It stands there as plain text, wherever the camera has put it.
    const photo = await readFile(path)
    const [start, end] = [photo.indexOf('<x:xmpmeta'), photo.indexOf('</x:xmpmeta>')]
    return start < 0 ? '' : photo.toString('utf8', start, end)
  }
  const { format, xmpAsString = '' } = await sharp(path).metadata()
  return format === 'jpeg' ? xmpAsString : ''
}

async function isFilmAt(path: string, position: number): Promise<boolean> {
  const file = await open(path)
  try {
    const { buffer } = await file.read(Buffer.alloc(4), 0, 4, position + 4)
    return buffer.toString('latin1') === 'ftyp'
  } finally {
    await file.close()
  }
}
