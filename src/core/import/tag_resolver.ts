import type { TagPath } from '#common/markdown/tag_line.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { newId } from '#core/db/new_id.ts'
import { deterministicId } from './deterministic_id.ts'
import type { ImportedTag } from './imported_entry.ts'

const keyOf = (path: TagPath): string => JSON.stringify(path)

/** Finds the tags of imported entries by name, and creates those that are missing. */
export class TagResolver {
  readonly #db: AppDb
  /** The update time of new tags. */
  readonly #updateTime: Instant
  readonly #byName = new Map<string, string>()
  readonly #byPath = new Map<string, string>()

  constructor(db: AppDb, updateTime: Instant) {
    this.#db = db
    this.#updateTime = updateTime
    // If two tags have the same name, the older one is used.
    const tags = db.diaryTagDao.getUnDeletedTags().sort((a, b) => b.createTime - a.createTime)
    const names = new Map(tags.map(({ id, tag }) => [id, tag]))
    for (const { id, tag, parentTagId } of tags) {
      const parent = names.get(parentTagId ?? '')
      this.#byName.set(tag, id)
      this.#byPath.set(keyOf(parent === undefined ? [tag] : [parent, tag]), id)
    }
  }

  has = (name: string): boolean => this.#byName.has(name)

  /** Returns the ids of the tags in their order, without duplicates. Tags without a name are left out. */
  idsOf(tags: readonly ImportedTag[]): readonly string[] {
    const ids = tags.flatMap((tag) => {
      if (typeof tag !== 'string') return this.#idOfPath(tag) ?? []
      const name = tag.trim()
      return name === '' ? [] : (this.#byName.get(name) ?? this.create(name))
    })
    return [...new Set(ids)]
  }

  create(
    name: string,
    { id = deterministicId(0, `tag_${name}`), createTime = now(), parentTagId = null as string | null } = {},
  ): string {
    // If the user has deleted the tag with this id, it stays deleted, and its entries stay without it. The new tag gets another
    // id.
    const freeId = this.#db.get('SELECT 1 FROM vomo_diary_tag WHERE id = ?', id) ? newId() : id
    const times = { createTime, updateTime: this.#updateTime }
    this.#db.insert(diaryTag, { id: freeId, tag: name, color: 0, ...times, parentTagId })
    if (!this.has(name)) this.#byName.set(name, freeId)
    return freeId
  }

  #idOfPath(path: TagPath): string | undefined {
    const name = path.at(-1)
    if (name === undefined) return undefined
    const known = this.#byPath.get(keyOf(path))
    if (known !== undefined) return known
    const parentTagId = this.#idOfPath(path.slice(0, -1)) ?? null
    const created = this.create(name, { id: deterministicId(0, `tag_${path.join('/')}`), parentTagId })
    this.#byPath.set(keyOf(path), created)
    return created
  }
}
