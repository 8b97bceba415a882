/** Methods for links between entries and tags. Methods that change links return the number of changed ones. */
export interface DiaryTagRelDao {
  /** Returns the number of entries for each tag id. */
  countDiariesByTag(): Readonly<Record<string, TagCount>>
  /** Returns the ids of the tags for each entry id. Deleted tags and entries without tags are left out. */
  tagsOfDiaries(): Readonly<Record<string, readonly string[]>>
  /** Adds each of the tags to each of the entries. Existing links don't change. */
  addTagsToDiaries(diaryIds: readonly string[], tagIds: readonly string[]): number
  removeDiaryFromTag(diaryIds: readonly string[], tagId: string): number
  /** Moves all entries from one tag to another. */
  moveRel(sourceTagId: string, targetTagId: string): number
  /** Removes duplicate links between an entry and a tag, which earlier app versions have imported. */
  deleteRepeatDiaryTagRel(): number
}

export interface TagCount {
  readonly own: number
  /** Number of entries with this tag or one of its child tags. Each entry counts once, as in the tag's list. */
  readonly all: number
}
