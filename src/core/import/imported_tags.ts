import type { TagPath } from '#common/markdown/tag_line.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { newId } from '#core/db/new_id.ts'
import type { ImportedTag } from './imported_entry.ts'
import { importedId } from './imported_id.ts'

const keyOf = (way: TagPath): string => JSON.stringify(way)

/** Finds the tags that entries bring along by their names, and makes those that are missing. */
export class ImportedTags {
  readonly #db: AppDb
  /** When new rows were last changed, for other devices. */
  readonly #updateTime: Millis
  readonly #byName = new Map<string, string>()
  readonly #byWay = new Map<string, string>()

  constructor(db: AppDb, updateTime: Millis) {
    this.#db = db
    this.#updateTime = updateTime
    // Of two tags with one name the older one counts.
    const tags = db.diaryTagDao.getUnDeletedTags().sort((a, b) => b.createTime - a.createTime)
    const names = new Map(tags.map(({ id, tag }) => [id, tag]))
    for (const { id, tag, parentTagId } of tags) {
      const parent = names.get(parentTagId ?? '')
      this.#byName.set(tag, id)
      this.#byWay.set(keyOf(parent === undefined ? [tag] : [parent, tag]), id)
    }
  }

  has = (name: string): boolean => this.#byName.has(name)

  /** One for each that has a name, in their order. */
  idsOf(tags: readonly ImportedTag[]): readonly string[] {
    const ids = tags.flatMap((tag) => {
      if (typeof tag !== 'string') return this.#idAt(tag) ?? []
      const name = tag.trim()
      return name === '' ? [] : (this.#byName.get(name) ?? this.make(name))
    })
    return [...new Set(ids)]
  }

  make(
    name: string,
    { id = importedId(0, `tag_${name}`), createTime = now(), parentTagId = null as string | null } = {},
  ): string {
    // A tag that somebody has deleted stays deleted, and off whatever had it.
    const own = this.#db.get('SELECT 1 FROM vomo_diary_tag WHERE id = ?', id) ? newId() : id
    const times = { createTime, updateTime: this.#updateTime }
    this.#db.insert(diaryTag, { id: own, tag: name, color: 0, ...times, parentTagId })
    if (!this.has(name)) this.#byName.set(name, own)
    return own
  }

  #idAt(way: TagPath): string | undefined {
    const name = way.at(-1)
    if (name === undefined) return undefined
    const known = this.#byWay.get(keyOf(way))
    if (known !== undefined) return known
    const parentTagId = this.#idAt(way.slice(0, -1)) ?? null
    const made = this.make(name, { id: importedId(0, `tag_${way.join('/')}`), parentTagId })
    this.#byWay.set(keyOf(way), made)
    return made
  }
}
