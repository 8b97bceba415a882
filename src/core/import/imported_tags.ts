import { diaryTag } from '#common/tables/diary_tag.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { newId } from '#core/db/new_id.ts'
import { importedId } from './imported_id.ts'

interface Options {
  /** When the row was last changed, for other devices. */
  readonly updateTime: Millis
  /** "friends/Wen" is Wen below friends. Elsewhere a "/" is a letter like any other. */
  readonly hasLevels: boolean
}

/** Finds the tags that entries bring along by their names, and makes those that are missing. */
export class ImportedTags {
  readonly #db: AppDb
  readonly #options: Options
  readonly #ids = new Map<string, string>()

  constructor(db: AppDb, options: Options) {
    this.#db = db
    this.#options = options
    // Of two tags with one name the older one counts.
    const tags = db.diaryTagDao.getUnDeletedTags().sort((a, b) => b.createTime - a.createTime)
    const names = new Map(tags.map(({ id, tag }) => [id, tag]))
    for (const { id, tag, parentTagId } of tags) {
      this.#ids.set(tag, id)
      if (parentTagId) this.#ids.set(`${names.get(parentTagId)}/${tag}`, id)
    }
  }

  has = (name: string): boolean => this.#ids.has(name)

  /** One for each name, in their order. */
  idsOf(names: readonly string[]): readonly string[] {
    const trimmed = names.map((name) => name.trim()).filter((name) => name !== '')
    return [...new Set(trimmed.map((name) => this.#ids.get(name) ?? this.#makePath(name)))]
  }

  make(name: string, { id = importedId(0, `tag_${name}`), createTime = now(), parent = '' } = {}): string {
    // A tag that somebody has deleted stays deleted, and off whatever had it.
    const own = this.#db.get('SELECT 1 FROM vomo_diary_tag WHERE id = ?', id) ? newId() : id
    const times = { createTime, updateTime: this.#options.updateTime }
    const tag = name.slice(parent.length && parent.length + 1)
    const parentTagId = parent ? { parentTagId: this.#ids.get(parent) ?? null } : {}
    this.#db.insert(diaryTag, { id: own, tag, color: 0, ...times, ...parentTagId })
    this.#ids.set(name, own)
    return own
  }

  #makePath(name: string): string {
    const [parent = '', child] = this.#options.hasLevels ? name.split('/') : []
    if (!parent || !child) return this.make(name)
    this.idsOf([parent])
    return this.make(name, { parent })
  }
}
