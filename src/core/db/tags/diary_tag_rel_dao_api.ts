import type { DiaryPieceTagRelCompanion, DiaryPieceTagRelData } from '#common/tables/diary_piece_tag_rel.ts'

/** Which entries have which tags. Numbers in answers tell how many links have changed. */
export interface DiaryTagRelDao {
  /** Those that live on both sides. */
  getAllRelList(): DiaryPieceTagRelData[]
  /** How many of these each tag has, by the tag's id. A tag without any is left out. */
  countRelsByTag(): Readonly<Record<string, number>>
  /** Writes the link unless a newer one with its id is stored. Answers whether it was written. */
  addDiaryTagRel(rel: DiaryPieceTagRelData): boolean
  addAllDiaryTagRel(rels: readonly DiaryPieceTagRelCompanion[]): void
  /** Answers whether there was a link to replace. */
  updateDiaryPieceTagRel(rel: DiaryPieceTagRelData): boolean
  delRelByIds(ids: readonly string[]): number
  removeDiaryFromTag(diaryIds: readonly string[], tagId: string): number
  markRelDeletedByTag(tagId: string): number
  /** Gives all entries of one tag to another. */
  moveRel(sourceTagId: string, targetTagId: string): number
}
