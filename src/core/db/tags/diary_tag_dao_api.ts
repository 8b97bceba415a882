import type { DiaryTagCompanion, DiaryTagData } from '#common/tables/diary_tag.ts'

/** The tags, in two levels. It answers what is not deleted. */
export interface DiaryTagDao {
  getUnDeletedTags(): DiaryTagData[]
  /** Writes the rows over whatever is stored; columns that they leave out, and those with null, stay. */
  addTags(tags: readonly DiaryTagCompanion[]): void
  /** Puts each row in the place of the one with its id. A tag that is deleted by it is taken off all entries too. */
  updateAll(tags: readonly DiaryTagData[]): void
}
