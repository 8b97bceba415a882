import { readdir, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import pLimit from 'p-limit'
import sharp from 'sharp'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import type { LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'

const most = 10
/** As large as it is drawn on the sharpest screens. */
const stillSide = 240

interface Known {
  readonly path: string
  /** When it came, in milliseconds. */
  readonly time: number
}

/** The album folder. However many photos it has, only those are looked at that have come since the last time. */
export class PhotoLibrary {
  readonly #folder: string
  readonly #heic: HeicJpgDisplayCache
  readonly #limit = pLimit(16)
  #known: ReadonlyMap<string, Known> = new Map()
  readonly #shown = new Map<string, LatestPhotoInfo>()
  #reading: Promise<void> | undefined

  constructor(folder: string, heic: HeicJpgDisplayCache) {
    this.#folder = folder
    this.#heic = heic
  }

  async latest(): Promise<LatestPhotoInfo[]> {
    await this.#read()
    const newest: Known[] = []
    for (const photo of this.#known.values()) {
      if (newest.length === most && photo.time <= (newest.at(-1)?.time ?? 0)) continue
      newest.push(photo)
      newest.sort((a, b) => b.time - a.time).splice(most)
    }
    const found = await Promise.all(newest.map((photo) => this.#show(photo).catch(() => undefined)))
    return found.filter((photo) => photo !== undefined)
  }

  /** Those that are photos of the album, and not any files of the device. */
  async ownOf(paths: readonly string[]): Promise<readonly string[]> {
    // The page may have been shown them by an earlier core.
    if (!paths.every((path) => this.#known.has(path))) await this.#read()
    return paths.filter((path) => this.#known.has(path))
  }

  #read(): Promise<void> {
    this.#reading ??= this.#look().finally(() => {
      this.#reading = undefined
    })
    return this.#reading
  }

  async #look(): Promise<void> {
    // Most people have no such folder until the diary puts something there.
    const entries = await readdir(this.#folder, { recursive: true, withFileTypes: true }).catch(() => [])
    const paths = entries
      .filter(
        (entry) => entry.isFile() && !entry.name.startsWith('.') && pathToMediaType(entry.name) === 'image',
      )
      .map(({ parentPath, name }) => join(parentPath, name))
    const photos = await Promise.all(
      paths.map((path) => this.#known.get(path) ?? this.#limit(() => timeOf(path)).catch(() => undefined)),
    )
    this.#known = new Map(photos.flatMap((photo) => (photo ? [[photo.path, photo]] : [])))
  }

  async #show({ path, time }: Known): Promise<LatestPhotoInfo> {
    const key = `${path}|${time}`
    const known = this.#shown.get(key)
    if (known) return known
    const { size } = await stat(path)
    const picture = sharp(ImageUtils.isHeicOrHeif(path) ? await this.#heic.resolve(path) : path)
    const { autoOrient } = await picture.metadata()
    const still = await picture
      .autoOrient()
      .resize(stillSide, stillSide, { fit: 'cover' })
      .webp({ quality: 70 })
      .toBuffer()
    const photo: LatestPhotoInfo = {
      path,
      fileName: basename(path),
      size,
      ...autoOrient,
      dateAdded: Math.floor(time / 1000),
      still: `data:image/webp;base64,${still.toString('base64')}`,
    }
    this.#shown.set(key, photo)
    for (const old of this.#shown.keys()) {
      if (this.#shown.size <= most * 3) break
      this.#shown.delete(old)
    }
    return photo
  }
}

async function timeOf(path: string): Promise<Known> {
  const { birthtimeMs, mtimeMs } = await stat(path)
  // Some disks don't know when a file was made.
  return { path, time: Math.max(birthtimeMs, mtimeMs) }
}
