import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** An entry or a comment; the other one is null. */
export type MediaOwner = Pick<DiaryMedia, 'diary' | 'comment'>

export const belongsTo = 'diary IS ? AND comment IS ?'

/**
 * A row is known by its path. The same picture of the web may stand in two entries, or twice in one, and each keeps its
 * own row: what stands behind the # leads to the same picture. `paths` are those that the owner has already.
 */
export function ownPath(
  db: TableStore,
  path: string,
  { diary, comment }: MediaOwner,
  paths: ReadonlySet<string>,
): string {
  if (!path.startsWith('http')) return path
  const isTaken = (own: string) =>
    paths.has(own) ||
    db.get(
      `SELECT 1 FROM diary_media WHERE path = ? AND deleted = 0 AND NOT (${belongsTo})`,
      own,
      diary,
      comment,
    )
  let own = path
  for (let count = 1; isTaken(own); count++) own = `${path}#${(diary ?? comment ?? '').slice(0, 8)}-${count}`
  return own
}
