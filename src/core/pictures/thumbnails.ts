import { createHash, randomUUID } from 'node:crypto'
import { type Stats, statSync } from 'node:fs'
import { mkdir, readdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { roundUpThumbnailSize } from '#common/pictures/round_up_thumbnail_size.ts'
import { now } from '#common/time/clock.ts'
import { toWallClock } from '#common/time/wall_clock.ts'
import { hasContent } from '#core/files/has_content.ts'
import { downloadPictureToFolder, fileNameOfWebPicture } from '#core/links/web_pictures.ts'
import { drawSvg, isSvg, limitSvgs } from './draw_svg.ts'
import { limitPictureTasks } from './limit_picture_tasks.ts'

/** The area that a picture must cover, in device pixels. If the width or the height is 0, it follows from the other one. */
export interface Box {
  readonly width: number
  readonly height: number
}

/** Returns whether the page still waits for a picture. It no longer does when the user has scrolled past it. */
export type IsWanted = () => boolean

/** Writes a thumbnail that covers the box. Returns false if the picture itself can be shown instead. */
type WriteThumbnail = (picture: string, target: string, box: Box) => Promise<boolean>

interface PendingThumbnail {
  readonly thumbnail: Promise<string>
  readonly isWantedChecks: IsWanted[]
}

/**
 * Creates thumbnails of pictures, so that the page decodes no picture much larger than it is shown. A thumbnail is created once
 * for every version of a file, and kept as long as it is used.
 */
export class Thumbnails {
  readonly #folder: string
  readonly #pending = new Map<string, PendingThumbnail>()
  /** Running downloads of web pictures. */
  readonly #downloads = new Map<string, Promise<string>>()

  constructor(folder: string) {
    this.#folder = folder
  }

  /**
   * Returns the file to show in this box: a thumbnail, or the picture itself if a thumbnail saves nothing. If the page no
   * longer waits for the picture, no thumbnail is created.
   */
  async fileFor(picture: string, { width, height }: Box, isWanted: IsWanted = () => true): Promise<string> {
    const version = versionKey(picture, await stat(picture))
    const box = {
      width: width && roundUpThumbnailSize(width),
      height: height && roundUpThumbnailSize(height),
    }
    const name = `${version}-${box.width}x${box.height}.webp`
    const known = this.#pending.get(name)
    known?.isWantedChecks.push(isWanted)
    if (known) return known.thumbnail
    const isWantedChecks = [isWanted]
    const isStillWanted = () => isWantedChecks.some((is) => is())
    const find = async () => {
      const found = await this.#find(name)
      if (found) return found
      const [limit, write] = (await isSvg(picture)) ? [limitSvgs, drawSvg] : [limitPictureTasks, scalePicture]
      return limit(() => (isStillWanted() ? this.#make(picture, box, name, write) : picture))
    }
    const thumbnail = find()
    this.#pending.set(name, { thumbnail, isWantedChecks })
    return thumbnail.finally(() => this.#pending.delete(name))
  }

  /** Returns the file of a web picture. It is only downloaded if it wasn't shown since the beginning of the previous month. */
  async fileOfWebPicture(link: string): Promise<string> {
    const name = fileNameOfWebPicture(link)
    const download = async () =>
      (await this.#find(name)) ?? downloadPictureToFolder(link, join(this.#folder, months()[0]))
    const file = this.#downloads.get(name) ?? download()
    this.#downloads.set(name, file)
    return file.finally(() => this.#downloads.delete(name))
  }

  /** Deletes the thumbnails of pictures. Must be called before the pictures are deleted. */
  async deleteThumbnailsOf(pictures: readonly string[]): Promise<void> {
    const versions = new Set(
      pictures.flatMap((picture) => {
        const found = statSync(picture, { throwIfNoEntry: false })
        return found ? versionKey(picture, found) : []
      }),
    )
    for (const folder of months().map((month) => join(this.#folder, month))) {
      const names = await readdir(folder).catch(() => [])
      const ownThumbnails = names.filter((name) => versions.has(name.slice(0, name.indexOf('-'))))
      await Promise.all(ownThumbnails.map((name) => rm(join(folder, name), { force: true })))
    }
  }

  /** Deletes thumbnails and web pictures that were last used before the previous month. */
  async clear(): Promise<void> {
    const kept = months()
    const folders = await readdir(this.#folder).catch(() => [])
    const old = folders.filter((name) => !kept.includes(name))
    await Promise.all(old.map((name) => rm(join(this.#folder, name), { recursive: true, force: true })))
  }

  /** Finds a thumbnail or web picture. If it was last used in the previous month, it is moved to this month's folder. */
  async #find(name: string): Promise<string | undefined> {
    const [path, previousPath] = months().map((month) => join(this.#folder, month, name))
    if (path === undefined || previousPath === undefined) return undefined
    if (await hasContent(path)) return path
    // Earlier versions kept the home background in the folder `web`. Its website may be gone by now.
    for (const earlier of [previousPath, join(this.#folder, '../../web', name)]) {
      if (!(await hasContent(earlier))) continue
      await mkdir(join(path, '..'), { recursive: true })
      await rename(earlier, path)
      return path
    }
    return undefined
  }

  async #make(picture: string, box: Box, name: string, write: WriteThumbnail): Promise<string> {
    const folder = join(this.#folder, months()[0])
    const draft = join(folder, `${randomUUID()}.part`)
    try {
      await mkdir(folder, { recursive: true })
      if (!(await write(picture, draft, box))) return picture
      await rename(draft, join(folder, name))
      return join(folder, name)
    } catch {
      // If no thumbnail can be created, the picture itself is shown. The disk may be full, or the browser may support a format
      // that can't be read here.
      await rm(draft, { force: true })
      return picture
    }
  }
}

/** Writes a thumbnail, unless it would save nothing. */
const scalePicture: WriteThumbnail = async (picture, target, { width, height }) => {
  const image = sharp(picture, { failOn: 'none' })
  const { pages = 1, autoOrient } = await image.metadata()
  // An animation must go on moving, so no thumbnail is made of it.
  if (pages > 1 || Math.max(width / autoOrient.width, height / autoOrient.height) >= 1) return false
  await image
    .autoOrient()
    .resize(width || null, height || null, { fit: 'outside' })
    .webp({ quality: 82, effort: 2 })
    .toFile(target)
  return true
}

const versionKey = (picture: string, { size, mtimeMs }: Stats) =>
  createHash('md5').update(`${picture}|${size}|${mtimeMs}`).digest('hex')

/** Returns the current month and the previous one, such as "2024-03". */
function months(): [string, string] {
  const day = toWallClock(now())
  const month = day.toISOString().slice(0, 7)
  day.setUTCDate(0)
  return [month, day.toISOString().slice(0, 7)]
}
