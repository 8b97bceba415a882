import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'

/** An entry that a search has found: in short, with all that the result can be narrowed by. */
export interface FoundDiary extends DiaryOutline, Pick<Diary, 'location' | 'mood' | 'weather'> {
  /** The tags that it has itself, without the parents of these. */
  readonly tagIds: readonly string[]
  /** The counts don't tell: other versions have stored other numbers. */
  readonly hasText: boolean
  readonly hasMedia: boolean
}
