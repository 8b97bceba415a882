/** Which entries have which tags. Numbers in answers tell how many links have changed. */
export interface DiaryTagRelDao {
  /** How many entries each tag has, by the tag's id. */
  countDiariesByTag(): Readonly<Record<string, TagCount>>
  /** The living tags of each entry that has any, by the entry's id. */
  tagsOfDiaries(): Readonly<Record<string, readonly string[]>>
  /** Gives each of the entries all of the tags. What one of them has already stays as it is. */
  addTagsToDiaries(diaryIds: readonly string[], tagIds: readonly string[]): number
  removeDiaryFromTag(diaryIds: readonly string[], tagId: string): number
  /** Gives all entries of one tag to another. */
  moveRel(sourceTagId: string, targetTagId: string): number
  /** An entry that has a tag twice, as after an import of earlier versions, keeps it once. */
  deleteRepeatDiaryTagRel(): number
}

export interface TagCount {
  readonly own: number
  /** With those of the tags below it, each once: as many as the list of the tag has. */
  readonly all: number
}
