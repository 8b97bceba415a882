import { nameOf } from '#common/files/name_of.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { laterThan } from '#core/db/later_than.ts'
import { readMedias } from '#core/db/media/read_medias.ts'

/**
 * A row is known by its path, so a picture with a new one gets a new row. The old one stays as a deleted one, by which
 * other devices learn of it. False when the picture or its new name isn't there any more.
 */
export function renameMedia(db: AppDb, path: string, next: string, size?: number): boolean {
  const media = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', path)
  if (!media || db.get('SELECT 1 FROM diary_media WHERE path = ?', next)) return false
  const updateTime = laterThan(db, media.updateTime)
  db.insert(diaryMediaTable, {
    ...media,
    path: next,
    size: size ?? media.size,
    extra: withKey(db, media),
    updateTime,
  })
  db.update(diaryMediaTable, { deleted: true, calendarDate: 0 as DayMs, updateTime }, 'path = ?', path)
  return true
}

/** A text goes on to find its pictures by the names that they had when it was written. */
function withKey(db: AppDb, { path, extra, diary }: DiaryMediaTableData): string {
  const known = parsed(extra)
  const facts = isJsonObject(known) ? known : {}
  if (facts.name || !diary) return extra
  return JSON.stringify({ ...facts, name: nameInText(db, path, diary) })
}

/** Texts that name a file without its folder mean the first one of that name. */
function nameInText(db: AppDb, path: string, id: string): string {
  const name = nameOf(path)
  const written = JSON.stringify(path).slice(1, -1)
  const isWhole = db.get('SELECT 1 FROM vomo_diary_piece WHERE id = ? AND instr(event, ?)', id, written)
  if (name === path || isWhole) return path
  return findMedia(readMedias(db, 'diary', [{ id }]), name)?.path === path ? name : path
}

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
    if (nameOf(path) !== path) this.#renameExactly(nameOf(path), nameOf(next))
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
        const time = `update_time = update_time + ${db.step}`
        db.run(`UPDATE ${table} SET image = ?, ${time} WHERE id = ?`, changed.join(','), id)
      }
    }
  }
}

const withLists = [diaryPiece.sqlName, diaryComment.sqlName]
