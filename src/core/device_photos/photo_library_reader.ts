import { readdir, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import pLimit from 'p-limit'
import type { DeviceAlbumPhoto, LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import type { Instant } from '#common/time/instant.ts'
import { pictureSize } from '#core/pictures/picture_size.ts'

const maxLatest = 10

/**
 * Reads the photos in the device's album folder. Each call examines only files that are new since the previous one, however
 * many photos there are.
 */
export class PhotoLibraryReader {
  readonly #folder: string
  readonly #limit = pLimit(16)
  #known: ReadonlyMap<string, DeviceAlbumPhoto> = new Map()
  #reading: Promise<void> | undefined

  constructor(folder: string) {
    this.#folder = folder
  }

  async latest(): Promise<LatestPhotoInfo[]> {
    await this.#read()
    const newest: DeviceAlbumPhoto[] = []
    for (const photo of this.#known.values()) {
      if (newest.length === maxLatest && photo.time <= (newest.at(-1)?.time ?? 0)) continue
      newest.push(photo)
      newest.sort((a, b) => b.time - a.time).splice(maxLatest)
    }
    const found = await Promise.all(newest.map((photo) => describe(photo).catch(() => undefined)))
    return found.filter((photo) => photo !== undefined)
  }

  /** Returns all photos in the album folder, newest first. */
  async all(): Promise<DeviceAlbumPhoto[]> {
    await this.#read()
    return [...this.#known.values()].sort((a, b) => b.time - a.time)
  }

  /** Returns those paths that belong to photos of the album. The other paths could lead to any files of this computer. */
  async onlyAlbumPhotos(paths: readonly string[]): Promise<readonly string[]> {
    // The page may have received these paths from a core that has ended since. Then this core hasn't read the album yet.
    if (!paths.every((path) => this.#known.has(path))) await this.#read()
    return paths.filter((path) => this.#known.has(path))
  }

  #read(): Promise<void> {
    this.#reading ??= this.#scan().finally(() => {
      this.#reading = undefined
    })
    return this.#reading
  }

  async #scan(): Promise<void> {
    // The album folder may not exist before the app saves something there.
    const entries = await readdir(this.#folder, { recursive: true, withFileTypes: true }).catch(() => [])
    const paths = entries
      .filter(
        (entry) => entry.isFile() && !entry.name.startsWith('.') && pathToMediaType(entry.name) === 'image',
      )
      .map(({ parentPath, name }) => join(parentPath, name))
    const photos = await Promise.all(
      paths.map(
        (path) => this.#known.get(path) ?? this.#limit(() => readAlbumPhoto(path)).catch(() => undefined),
      ),
    )
    this.#known = new Map(photos.flatMap((photo) => (photo ? [[photo.path, photo]] : [])))
  }
}

async function describe({ path, time }: DeviceAlbumPhoto): Promise<LatestPhotoInfo | undefined> {
  const [{ size }, { width, height }] = await Promise.all([stat(path), pictureSize(path)])
  // A file without a width isn't a picture that can be read.
  if (width === 0) return undefined
  return { path, fileName: basename(path), size, width, height, dateAdded: Math.floor(time / 1000) }
}

async function readAlbumPhoto(path: string): Promise<DeviceAlbumPhoto> {
  const { birthtimeMs, mtimeMs } = await stat(path)
  // Uses the later of both times, because some file systems don't store when a file was created.
  return { path, time: Math.floor(Math.max(birthtimeMs, mtimeMs)) as Instant }
}
