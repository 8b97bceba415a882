import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'

/** An entry that a search has found: its outline, and the values by which the search results can be filtered. */
export interface FilterableSearchHit extends DiaryOutline, Pick<Diary, 'location' | 'mood' | 'weather'> {
  /** Ids of the entry's own tags, without the parents of these tags. */
  readonly tagIds: readonly string[]
  /**
   * Whether the entry has text. The stored word count can't tell, because other app versions have counted differently. For the
   * same reason, `hasMedia` doesn't rely on the stored number of media.
   */
  readonly hasText: boolean
  readonly hasMedia: boolean
}
