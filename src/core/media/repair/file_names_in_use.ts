import type { AppDb } from '#core/db/app_db.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { normalizeFileName } from '#core/db/media/file_names_in_texts.ts'

const inImageFolder = (path: string) => path.replaceAll('\\', '/').replace(/^\/?image\//, '')

/**
 * Finds out which files are referenced by media rows, in whatever form these write the path. A deleted row counts too, because
 * its entry may be restored from the recycle bin.
 */
export class FileNamesInUse {
  readonly #db: AppDb
  /**
   * Number of different stored paths that refer to each thumbnail or live photo video. It is kept in memory, because searching
   * 50,000 rows for each file would take minutes.
   */
  readonly #thumbnails = new Map<string, number>()
  /** File names that `claim` has reserved. They are normalized, because some disks ignore upper and lower case. */
  readonly #claimed = new Set<string>()

  constructor(db: AppDb) {
    this.#db = db
    const rows = db.all<{ path: string }>(
      "SELECT DISTINCT thumbnail_path AS path FROM diary_media WHERE thumbnail_path <> ''",
    )
    for (const { path } of rows) this.#count(path, 1)
  }

  /** Whether a media row refers to the file. The row with the path `exceptPath` is ignored. */
  has(path: string, exceptPath = ''): boolean {
    const name = inImageFolder(path)
    if (this.#thumbnails.has(name)) return true
    const forms = [name, `image/${name}`, `/image/${name}`].flatMap((form) => [
      form,
      form.replaceAll('/', '\\'),
    ])
    const isOther = `SELECT 1 FROM diary_media WHERE path ${inJsonArray} AND path <> ?`
    return this.#db.get(isOther, JSON.stringify(forms), exceptPath) !== undefined
  }

  /** Reserves a name for a picture that will be renamed. Returns false if the name is already used or reserved. */
  claim(path: string, exceptPath = ''): boolean {
    const name = normalizeFileName(inImageFolder(path))
    if (this.#claimed.has(name) || this.has(path, exceptPath)) return false
    this.#claimed.add(name)
    return true
  }

  isThumbnail = (path: string): boolean => this.#thumbnails.has(inImageFolder(path))

  renameThumbnail(path: string, next: string): void {
    this.#count(path, -1)
    this.#count(next, 1)
  }

  #count(path: string, more: number): void {
    const name = inImageFolder(path)
    const count = (this.#thumbnails.get(name) ?? 0) + more
    if (count > 0) this.#thumbnails.set(name, count)
    else this.#thumbnails.delete(name)
  }
}
