import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import type { AppDb } from '#core/db/app_db.ts'

/**
 * Renames pictures in the lists that earlier app versions use: they store the pictures of an entry or a comment as paths,
 * separated by commas. Other devices may still run such a version.
 */
export class LegacyImageReferenceUpdater {
  readonly #db: AppDb
  /**
   * All names in the picture lists of earlier app versions. Few entries have such a list, so most renamed pictures need no
   * search.
   */
  readonly #names = new Set<string>()

  constructor(db: AppDb) {
    this.#db = db
    for (const table of tablesWithLists) {
      const lists = db.all<{ image: string }>(`SELECT image FROM ${table} WHERE image <> ''`)
      for (const name of lists.flatMap(({ image }) => image.split(','))) this.#names.add(name)
    }
  }

  rename(path: string, next: string): void {
    this.#renameExactly(path, next)
    if (fileNameOf(path) !== path) this.#renameExactly(fileNameOf(path), fileNameOf(next))
  }

  #renameExactly(old: string, next: string): void {
    if (!this.#names.has(old)) return
    const db = this.#db
    for (const table of tablesWithLists) {
      const lists = db.all<{ id: string; image: string }>(
        `SELECT id, image FROM ${table} WHERE instr(',' || image || ',', ',' || ? || ',')`,
        old,
      )
      for (const { id, image } of lists) {
        const changed = image.split(',').map((name) => (name === old ? next : name))
        // The update time of the row grows only by the smallest step, so that a later change by the user on another device
        // wins.
        const time = `update_time = update_time + ${db.timeStep}`
        db.run(`UPDATE ${table} SET image = ?, ${time} WHERE id = ?`, changed.join(','), id)
      }
    }
  }
}

const tablesWithLists = [diaryPiece.sqlName, diaryComment.sqlName]
