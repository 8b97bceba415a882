import type { DiaryTagCompanion, DiaryTagData } from '#common/tables/tag_table.ts'

/** Tags, which have two levels. Deleted tags aren't returned. */
export interface DiaryTagDao {
  getUnDeletedTags(): DiaryTagData[]
  /** Inserts tags or updates existing ones. Columns that are missing or null keep their stored values. */
  addTags(tags: readonly DiaryTagCompanion[]): void
  /** Replaces tags by their ids. A tag that becomes deleted is also removed from all entries. */
  updateAll(tags: readonly DiaryTagData[]): void
}
