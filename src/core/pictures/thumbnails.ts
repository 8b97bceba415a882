import { createHash, randomUUID } from 'node:crypto'
import { type Stats, statSync } from 'node:fs'
import { mkdir, readdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { thumbnailSize } from '#common/pictures/thumbnail_size.ts'
import { now } from '#common/time/clock.ts'
import { wallClock } from '#common/time/wall_clock.ts'
import { hasContent } from '#core/files/has_content.ts'
import { limitThreadUse } from './limit_thread_use.ts'

/** What a picture has to cover, in device pixels; 0 leaves one side to the other. */
export interface Box {
  readonly width: number
  readonly height: number
}

/** Whether somebody still waits for a picture: who scrolls on doesn't. */
export type IsWanted = () => boolean

interface Making {
  readonly still: Promise<string>
  readonly wanted: IsWanted[]
}

/**
 * Makes small pictures of large ones, so that nothing on the page is decoded much larger than it is drawn. Each is made
 * once for every version of its file and kept for as long as somebody looks at it.
 */
export class Thumbnails {
  readonly #folder: string
  readonly #making = new Map<string, Making>()

  constructor(folder: string) {
    this.#folder = folder
  }

  /**
   * The file to show in that box: a still, or the picture itself where nothing is won by one. What has gone by keeps
   * nobody waiting.
   */
  async fileFor(picture: string, { width, height }: Box, isWanted: IsWanted = () => true): Promise<string> {
    const version = versionOf(picture, await stat(picture))
    const box = { width: width && thumbnailSize(width), height: height && thumbnailSize(height) }
    const name = `${version}-${box.width}x${box.height}.webp`
    const known = this.#making.get(name)
    known?.wanted.push(isWanted)
    if (known) return known.still
    const wanted = [isWanted]
    const make = async () => (wanted.some((is) => is()) ? this.#make(picture, box, name) : picture)
    const still = this.#find(name).then((found) => found ?? limitThreadUse(make))
    this.#making.set(name, { still, wanted })
    return still.finally(() => this.#making.delete(name))
  }

  /** Removes what was made of pictures that are about to be deleted, and resolves when it is done. */
  async forget(pictures: readonly string[]): Promise<void> {
    const versions = new Set(
      pictures.flatMap((picture) => {
        const found = statSync(picture, { throwIfNoEntry: false })
        return found ? versionOf(picture, found) : []
      }),
    )
    for (const folder of months().map((month) => join(this.#folder, month))) {
      const stills = await readdir(folder).catch(() => [])
      const made = stills.filter((name) => versions.has(name.slice(0, name.indexOf('-'))))
      await Promise.all(made.map((name) => rm(join(folder, name), { force: true })))
    }
  }

  /** Removes what nobody has looked at since the month before this one. */
  async clear(): Promise<void> {
    const kept = months()
    const folders = await readdir(this.#folder).catch(() => [])
    const old = folders.filter((name) => !kept.includes(name))
    await Promise.all(old.map((name) => rm(join(this.#folder, name), { recursive: true, force: true })))
  }

  /** A still that was last seen a month ago moves on into this month. */
  async #find(name: string): Promise<string | undefined> {
    const [path, before] = months().map((month) => join(this.#folder, month, name))
    if (path === undefined || before === undefined) return undefined
    if (await hasContent(path)) return path
    if (!(await hasContent(before))) return undefined
    await mkdir(join(path, '..'), { recursive: true })
    await rename(before, path)
    return path
  }

  async #make(picture: string, { width, height }: Box, name: string): Promise<string> {
    const folder = join(this.#folder, months()[0])
    const draft = join(folder, `${randomUUID()}.part`)
    try {
      const image = sharp(picture, { failOn: 'none' })
      const { format, pages = 1, autoOrient } = await image.metadata()
      // A drawing is sharp at any size, and what moves goes on moving.
      if (format === 'svg' || pages > 1) return picture
      if (Math.max(width / autoOrient.width, height / autoOrient.height) >= 1) return picture
      await mkdir(folder, { recursive: true })
      await image
        .autoOrient()
        .resize(width || null, height || null, { fit: 'outside' })
        .webp({ quality: 82, effort: 2 })
        .toFile(draft)
      await rename(draft, join(folder, name))
      return join(folder, name)
    } catch {
      // The browser may know a kind that can't be read here, and a full disk is no reason to show nothing.
      await rm(draft, { force: true })
      return picture
    }
  }
}

const versionOf = (picture: string, { size, mtimeMs }: Stats) =>
  createHash('md5').update(`${picture}|${size}|${mtimeMs}`).digest('hex')

/** This month and the one before. */
function months(): [string, string] {
  const day = wallClock(now())
  const month = day.toISOString().slice(0, 7)
  day.setUTCDate(0)
  return [month, day.toISOString().slice(0, 7)]
}
