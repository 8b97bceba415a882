import type { DiaryTagCompanion, DiaryTagData } from '#common/tables/tag_table.ts'

/** Methods for tags. There are two levels: tags, and their child tags. Deleted tags aren't returned. */
export interface DiaryTagDao {
  getUnDeletedTags(): DiaryTagData[]
  /** Inserts tags or updates existing ones. Columns that are missing or null keep their stored values. */
  addTags(tags: readonly DiaryTagCompanion[]): void
  /** Replaces the stored tags that have the same ids. A tag that becomes deleted is also removed from all entries. */
  updateAll(tags: readonly DiaryTagData[]): void
}
