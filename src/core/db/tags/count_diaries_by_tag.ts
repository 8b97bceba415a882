import { groupBy } from '#common/collections/group_by.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { TagCount } from './tag_rel_dao_api.ts'

interface Link {
  readonly tag: string
  readonly diary: string
}

/**
 * Returns the number of entries for each tag. Counts them in JavaScript, which is twice as fast as SQLite for this many text
 * ids.
 */
export function countDiariesByTag(db: TableStore): Record<string, TagCount> {
  const tags = db.all<{ id: string; parent: string | null }>(
    'SELECT id, parent_tag_id AS parent FROM vomo_diary_tag WHERE deleted = 0',
  )
  const parentOf = new Map(tags.map(({ id, parent }) => [id, parent]))
  const links = db.all<Link>(
    `SELECT tag_id AS tag, piece_id AS diary FROM vomo_diary_piece_tag_rel
     WHERE diary_deleted = 0 AND tag_deleted = 0`,
  )
  const own = groupBy(links, ({ tag }) => tag)
  const ofParents = groupBy(links, ({ tag }) => parentOf.get(tag) ?? '')
  return Object.fromEntries(
    tags.map(({ id }) => {
      const ownLinks = own.get(id) ?? []
      return [id, { own: distinct(ownLinks), all: distinct([...ownLinks, ...(ofParents.get(id) ?? [])]) }]
    }),
  )
}

/** Returns the number of different entries. An entry can have two links to the same tag, if two devices have added it. */
const distinct = (links: readonly Link[]) => new Set(links.map(({ diary }) => diary)).size
