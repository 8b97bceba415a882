import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import type { AppDb } from '#core/db/app_db.ts'

/**
 * Earlier versions know the pictures of an entry or a comment by a list of paths, with commas between them, and other
 * devices may still run one.
 */
export class ImageLists {
  readonly #db: AppDb
  /** Hardly any entry has such a list, and most renamed pictures stand in none. */
  readonly #names = new Set<string>()

  constructor(db: AppDb) {
    this.#db = db
    for (const table of withLists) {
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
    for (const table of withLists) {
      const lists = db.all<{ id: string; image: string }>(
        `SELECT id, image FROM ${table} WHERE instr(',' || image || ',', ',' || ? || ',')`,
        old,
      )
      for (const { id, image } of lists) {
        const changed = image.split(',').map((name) => (name === old ? next : name))
        // Just later than before: whatever a person has changed elsewhere since wins.
        const time = `update_time = update_time + ${db.timeStep}`
        db.run(`UPDATE ${table} SET image = ?, ${time} WHERE id = ?`, changed.join(','), id)
      }
    }
  }
}

const withLists = [diaryPiece.sqlName, diaryComment.sqlName]
