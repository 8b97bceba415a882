import type { DiaryMedia } from '../../common/records/diary_media.ts'
import { DiaryMediaExt } from '../../common/records/diary_media_mapper.ts'
import { diaryMediaTable } from '../../common/tables/diary_media_table.ts'
import type { Millis } from '../../common/time/millis.ts'
import type { TableStore } from './table_store.ts'

/** An entry or a comment; the other one is null. */
type Owner = Pick<DiaryMedia, 'diary' | 'comment'>

const belongs = 'diary IS ? AND comment IS ?'

/** Stores the media of an entry or a comment in their order, and deletes what it had when it was opened and lost. */
export function saveMedias(
  db: TableStore,
  owner: Owner,
  medias: readonly DiaryMedia[],
  opened: readonly DiaryMedia[],
  updateTime: Millis,
): DiaryMedia[] {
  const ownerIds = [owner.diary, owner.comment]
  const paths = new Set<string>()

  const isTaken = (path: string) =>
    paths.has(path) ||
    db.get(`SELECT 1 FROM diary_media WHERE path = ? AND deleted = 0 AND NOT (${belongs})`, path, ...ownerIds)

  /** A row is known by its path. The same picture of the web may stand in two entries, and each keeps its own row. */
  function ownPath({ path }: DiaryMedia): string {
    if (!path.startsWith('http')) return path
    const fragment = `#${ownerIds.join('').slice(0, 8)}`
    let own = path
    for (let count = 1; isTaken(own); count++) own = `${path}${fragment}-${count}`
    return own
  }

  const saved = medias.map((media, position) => {
    const path = ownPath(media)
    paths.add(path)
    return { ...media, ...owner, path, position, deleted: false, updateTime }
  })
  for (const { path } of opened) {
    if (paths.has(path)) continue
    db.update(diaryMediaTable, { deleted: true, updateTime }, `path = ? AND ${belongs}`, path, ...ownerIds)
  }
  for (const media of saved) db.insertOrReplace(diaryMediaTable, DiaryMediaExt.toData(media))
  return saved
}
