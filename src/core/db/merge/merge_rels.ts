import { type DiaryPieceTagRelData, diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { newerRows } from './newer_rows.ts'

/** Answers the links between entries and tags as they are to be here. */
export function mergedRels(here: TableStore, there: TableStore): DiaryPieceTagRelData[] {
  const newer = newerRows(here, there, diaryPieceTagRel, [
    'create_time',
    'diary_deleted_time',
    'tag_deleted_time',
  ])
  return newer.map((theirs) => {
    const ours = here.row(diaryPieceTagRel, 'WHERE id = ?', theirs.id)
    return ours ? mergedRel(ours, theirs) : theirs
  })
}

/**
 * The two sides of a link go their own ways: one device may have deleted the entry while the other took the tag off. The
 * tag itself changes with its side when all entries of one tag move to another; older versions tell it by the time of
 * the link alone.
 */
function mergedRel(ours: DiaryPieceTagRelData, theirs: DiaryPieceTagRelData): DiaryPieceTagRelData {
  const byLink = theirs.createTime > ours.createTime ? theirs : ours
  const byDiary = theirs.diaryDeletedTime > ours.diaryDeletedTime ? theirs : ours
  const tagTime = theirs.tagDeletedTime - ours.tagDeletedTime
  const { tagId, tagDeleted, tagDeletedTime } = tagTime === 0 ? byLink : tagTime > 0 ? theirs : ours
  const { diaryDeleted, diaryDeletedTime } = byDiary
  return { ...byLink, tagId, tagDeleted, tagDeletedTime, diaryDeleted, diaryDeletedTime }
}
