import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'

/** An entry that a search has found: its outline, and the values by which results can be filtered. */
export interface FoundDiary extends DiaryOutline, Pick<Diary, 'location' | 'mood' | 'weather'> {
  /** Only the entry's own tags, not their parents. */
  readonly tagIds: readonly string[]
  /** The counts can't be used for this, because other app versions have stored different numbers. */
  readonly hasText: boolean
  readonly hasMedia: boolean
}
