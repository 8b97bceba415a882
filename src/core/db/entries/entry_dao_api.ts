import type { Editing } from '#common/editing/editing.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { CalendarToShareQuery } from '#common/records/entries/calendar_to_share_query.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { EntryListQuery } from '#common/records/entry_lists/entry_list_query.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import type { ImageDiary } from '#common/records/widgets/widget_data.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { DayRange } from '#common/time/day_range.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * Methods for the diary's entries. Unless a method says otherwise, it returns entries that aren't deleted, each with those of
 * its media, tag links and comments that aren't deleted either.
 */
export interface DiaryPieceDao {
  queryDiaryById(id: string): Diary | null
  queryDiariesByIds(ids: readonly string[]): Diary[]
  /**
   * Returns all entries, the earliest day first. Slow: 10,000 entries block the core for two seconds. Use
   * `queryStatisticalBasic` for counts and `getOutlines` for lists.
   */
  getDiaries(): Diary[]
  queryDiariesByDate(day: CalendarDay): Diary[]

  /**
   * Returns the entries of a list, such as the timeline or a tag's entries, in a short form. Only the timeline's entries are
   * sorted.
   */
  getOutlines(query: EntryListQuery): DiaryOutline[]
  /**
   * After a change of some entries, returns those that aren't deleted (`existing`), and the ids of those that belong to the
   * list that `query` describes (`matching`), on any of its pages.
   */
  getChangedOutlines(
    ids: readonly string[],
    query: EntryListQuery,
  ): { readonly existing: DiaryOutline[]; readonly matching: string[] }

  /**
   * Finds entries that contain every word of the keyword and meet all other conditions. Words are separated by spaces, and
   * letter case doesn't matter. All words must be in the entry (text, place and mood) or all in one of its comments. Returns
   * entries in a short form, because a common word is in thousands of entries. `first` limits the number of results, counted
   * from the newest or the oldest entry. If there are fewer results than this limit, no entry is missing.
   */
  findDiaries(query: DiaryQuery, first?: SearchLimit): FilterableSearchHit[]
  /** Reads the entries of a search result again after a change. */
  getFoundDiaries(ids: readonly string[]): FilterableSearchHit[]
  /** Builds the search index ahead of the first search, while the user is still typing. */
  prepareSearch(): void

  /** Returns the entries in the recycle bin, the last deleted first. Their media, tag links and comments are left out. */
  queryAllDeletedDiary(): Diary[]
  /** Returns those of the given entries that are in the recycle bin or were deleted for good. */
  queryDeletedDiariesByIds(ids: readonly string[]): Diary[]
  /** Counts the entries, without the three welcome entries of every new diary. */
  getUserDiariesCountForOnboarding(): number

  /** Returns the entries with the same month and day as `date` in earlier years. The tags work as in `queryWidgetDiary`. */
  getThisDayThatYear(date: CalendarDay, tagIds?: readonly string[], showSelectedTag?: boolean): Diary[]
  /**
   * Returns what the calendar shows for each day with entries. If only changed days are requested (`changed`), days that have
   * no entry any more are returned too.
   */
  getCalendarInfo(query?: CalendarQuery): DiaryCount[]
  /**
   * Returns the days for a calendar that is shared as a picture. Hides the moods and photos of blurred entries, and leaves out
   * sealed time capsules.
   */
  getSharedDays(query: CalendarToShareQuery): DiaryCount[]
  /** Returns the moods of the entries in a shared calendar. Leaves out blurred entries and sealed time capsules. */
  getSharedMoods(query: CalendarToShareQuery): string[]
  /** Returns the moods of the entries from the day `first` to the day `last`, in order of time. */
  getMoods(first: CalendarDay, last: CalendarDay): string[]
  /** Returns the earliest day with an entry, or `TimeHelper.defaultMinDate` if there is none. */
  getFirstDiaryDay(): CalendarDay
  /** Returns the latest day that has an entry with this tag or one of its child tags. */
  getLatestDayOfTag(tagId: string): CalendarDay | null
  queryStatisticalBasic(): StatisticalBasic
  /** Returns counts for the days from `first` to `last`, both included, and the most frequent moods, places and tags. */
  getPeriodStatistics(first: CalendarDay, last: CalendarDay): PeriodStatistics

  /** Returns the ids of up to a hundred random entries in random order. Leaves out time capsules. */
  dealReview(config: RandomReviewConfigEntity): string[]
  /**
   * Returns up to seven random entries for a home screen widget: with `showSelectedTag` only those with the tags, otherwise
   * only those without. Leaves out blurred entries and sealed time capsules. The same `seed` selects the same entries.
   */
  queryWidgetDiary(tagIds: readonly string[], showSelectedTag: boolean, seed?: number): Diary[]
  /** Returns the first photo of a random entry, or an empty list if no entry has a photo. */
  queryWidgetImage(seed?: number): ImageDiary[]

  /**
   * Saves an entry with its media and tag links in one transaction, and returns the stored entry. `opened` is the entry as the
   * editor opened or last saved it. Media and tags of `opened` that `diary` no longer has are deleted. Changes that a sync or
   * another window has saved meanwhile are kept and merged, also within the text.
   *
   * A new entry without an id gets one. A caller that may repeat a failed save must set the id itself, or the entry is stored
   * twice.
   */
  saveDiary(diary: Diary, opened: Diary | null): Diary
  /**
   * Updates only the columns in `changes` of an entry, and returns the stored entry. Returns null, and changes nothing, if the
   * entry is deleted or its text isn't `readText` any more.
   */
  changeDiary(id: string, changes: DiaryChanges, readText?: string | null): Diary | null
  /** Moves a time capsule to another day and adds a comment about it. Returns the entry, or null if it is deleted. */
  reburyCapsule(id: string, day: Pick<Diary, 'date' | 'time'>, comment: Comment): Diary | null
  /**
   * Sets the place of several entries. Skips deleted entries, and returns the number of changed ones. `updateDiaryPieceMood`
   * does the same for the mood.
   */
  updateDiaryPieceLocation(ids: readonly string[], place: NamedPlace, time: Instant): number
  updateDiaryPieceMood(ids: readonly string[], mood: string, time: Instant): number
  /** Moves entries with their media, comments and tag links into the recycle bin, or restores them if `deleted` is false. */
  markDiariesDeleted(ids: readonly string[], deleted: boolean, time: Instant): void
  /**
   * Deletes entries from the recycle bin for good, with their files. Files that are mentioned in `unsaved` stay: these are
   * texts that the page hasn't saved yet. Returns the number of deleted entries.
   */
  deleteDiariesForGood(ids: readonly string[], time: Instant, unsaved?: readonly string[]): number
  /**
   * Deletes a new entry for good if the user has removed all of its text again in the editor. Keeps the entry if it has got
   * other content meanwhile.
   */
  removeEmptied(editing: Editing, time: Instant, unsaved: readonly string[]): void
  /** Counts the words, media and comments of all entries again, and corrects stored numbers that are wrong. */
  fixWordCountAndImageCount(): void
}

export interface NamedPlace {
  readonly location: string
  /**
   * Coordinates of the place. If they are unknown, this must be empty, because the coordinates of the entry's previous place
   * would open the wrong map.
   */
  readonly extra: DiaryLocationExtra
}

/** Selects the days and entries for the calendar. An empty query selects all of them. */
export interface CalendarQuery {
  readonly tagId?: string
  /**
   * Selects the last days before `before` that together have at least `atLeast` entries, or all days if there are fewer
   * entries. If `before` is null, the last days of the whole diary.
   */
  readonly last?: { readonly before: CalendarDay | null; readonly atLeast: number }
  /**
   * Selects only the days that a change of entries affects: the days of the changed entries, and `leftDays`, from which entries
   * were moved away.
   */
  readonly changed?: { readonly diaries: readonly string[]; readonly leftDays: readonly CalendarDay[] }
}

export interface DiaryQuery extends DayRange {
  readonly keyword?: string
  /** A search result must have one of these moods. An empty list matches every entry. */
  readonly moods?: readonly string[]
  /** A search result must have one of these tags or one of their child tags. */
  readonly tagIds?: readonly string[]
  /** Entries with one of these tags are found too, whatever their text, mood and other tags are. */
  readonly namedTagIds?: readonly string[]
}

export interface SearchLimit {
  readonly count: number
  readonly newestFirst: boolean
}
