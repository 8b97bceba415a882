import { DiaryPieceTagRelDataMapper } from '#common/records/entries/diary_mapper.ts'
import type { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { attachTag, deleteTagLinks, isOfEntryAndTag } from './tag_links.ts'

/**
 * Stores the tags of an entry. Removes tags that the entry had when the editor opened it, but no longer has. Returns the links
 * to tags that exist afterwards. These can differ from `rels`: a tag may have been deleted or removed on another device while
 * the entry was open, and tags that were added there come last.
 */
export function saveTagLinks(
  db: TableStore,
  diaryId: string,
  rels: readonly DiaryTagRel[],
  opened: readonly DiaryTagRel[],
): DiaryTagRel[] {
  const before = new Set(opened.map(({ tagId }) => tagId))
  for (const { tagId, createTime } of rels) {
    if (before.has(tagId)) db.update(diaryPieceTagRel, { createTime }, isOfEntryAndTag, diaryId, tagId)
    else attachTag(db, diaryId, tagId, createTime)
    before.delete(tagId)
  }
  deleteTagLinks(db, `piece_id = ? AND tag_id ${inJsonArray}`, diaryId, JSON.stringify([...before]))

  const tagIds = rels.map(({ tagId }) => tagId)
  return db
    .rows(
      diaryPieceTagRel,
      `WHERE piece_id = ? AND diary_deleted = 0 AND tag_deleted = 0 ORDER BY NOT (tag_id ${inJsonArray}), create_time`,
      diaryId,
      JSON.stringify(tagIds),
    )
    .map(DiaryPieceTagRelDataMapper.toModel)
}
