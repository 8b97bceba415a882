import type { AppDb } from '#core/db/app_db.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { normalizeFileName } from '#core/db/media/file_names_in.ts'

const inImageFolder = (path: string) => path.replaceAll('\\', '/').replace(/^\/?image\//, '')

/**
 * Which files rows name, in whichever way they write it. Also a deleted row keeps its file: its entry may come back out
 * of the recycle bin.
 */
export class ReferencedFiles {
  readonly #db: AppDb
  /**
   * In how many ways rows write each still or film beside a photo. To look for them among fifty thousand rows again and
   * again would take minutes.
   */
  readonly #stills = new Map<string, number>()
  /** Some disks don't tell large letters from small ones. */
  readonly #claimed = new Set<string>()

  constructor(db: AppDb) {
    this.#db = db
    const rows = db.all<{ still: string }>(
      "SELECT DISTINCT thumbnail_path AS still FROM diary_media WHERE thumbnail_path <> ''",
    )
    for (const { still } of rows) this.#count(still, 1)
  }

  /** The row under `but` doesn't count. */
  has(path: string, but = ''): boolean {
    const name = inImageFolder(path)
    if (this.#stills.has(name)) return true
    const ways = [name, `image/${name}`, `/image/${name}`].flatMap((way) => [way, way.replaceAll('/', '\\')])
    const isOther = `SELECT 1 FROM diary_media WHERE path ${inJsonArray} AND path <> ?`
    return this.#db.get(isOther, JSON.stringify(ways), but) !== undefined
  }

  /** Keeps a name for a picture that is on its way to it. False when another one has it, or is faster. */
  claim(path: string, but = ''): boolean {
    const name = normalizeFileName(inImageFolder(path))
    if (this.#claimed.has(name) || this.has(path, but)) return false
    this.#claimed.add(name)
    return true
  }

  isStill = (path: string): boolean => this.#stills.has(inImageFolder(path))

  renameStill(path: string, next: string): void {
    this.#count(path, -1)
    this.#count(next, 1)
  }

  #count(path: string, more: number): void {
    const name = inImageFolder(path)
    const count = (this.#stills.get(name) ?? 0) + more
    if (count > 0) this.#stills.set(name, count)
    else this.#stills.delete(name)
  }
}
