import type { Editing } from '#common/editing/editing.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import type { SharedCalendarQuery } from '#common/records/entries/shared_calendar_query.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { OutlineQuery } from '#common/records/entry_lists/outline_query.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import type { FilterableSearchResult } from '#common/records/search/filterable_search_result.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import type { ImageDiary } from '#common/records/widgets/widget_data.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { DayRange } from '#common/time/day_range.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * The diary's entries. Unless a method says otherwise, it returns entries that aren't deleted, each with its media, tag links
 * and comments, and without deleted ones of these.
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

  /** Returns the short form of a list's entries. Only those of the timeline are sorted. */
  getOutlines(query: OutlineQuery): DiaryOutline[]
  /**
   * Returns the changed entries that aren't deleted (`existing`), and the ids of those that belong to the list (`matching`), on
   * any of its pages.
   */
  getChangedOutlines(
    ids: readonly string[],
    query: OutlineQuery,
  ): { readonly existing: DiaryOutline[]; readonly matching: string[] }

  /**
   * Finds entries that contain every word of the keyword and meet all other conditions. Words are separated by spaces, and
   * letter case doesn't matter. All words must be in the entry (text, place and mood) or all in one of its comments. Returns
   * short forms, because a common word is in thousands of entries. `first` limits the number, counted from the newest or the
   * oldest entry; a shorter result is complete.
   */
  findDiaries(query: DiaryQuery, first?: SearchLimit): FilterableSearchResult[]
  /** Reads search results again after a change. */
  getFoundDiaries(ids: readonly string[]): FilterableSearchResult[]
  /** Builds the search index ahead of the first search, while the user is still typing. */
  prepareSearch(): void

  /** Returns the entries in the recycle bin, last deleted first, without media, tag links and comments. */
  queryAllDeletedDiary(): Diary[]
  /** Returns those of the given entries that are deleted. */
  queryDeletedDiariesByIds(ids: readonly string[]): Diary[]
  /** Counts the entries, without the three welcome entries of every new diary. */
  getUserDiariesCountForOnboarding(): number

  /**
   * Returns the entries with the same month and day in earlier years than that of `date`. For the tags see `queryWidgetDiary`.
   */
  getThisDayThatYear(date: CalendarDay, tagIds?: readonly string[], showSelectedTag?: boolean): Diary[]
  /**
   * Returns what the calendar shows for each day with entries. For changed days (`changed`), it also returns days that have
   * none any more.
   */
  getCalendarInfo(query?: CalendarQuery): DiaryCount[]
  /**
   * Returns the days for a calendar that is shared as a picture. Hides the moods and photos of blurred entries, and leaves out
   * sealed time capsules.
   */
  getSharedDays(query: SharedCalendarQuery): DiaryCount[]
  /** Returns the moods of the entries in a shared calendar. Leaves out blurred entries and sealed time capsules. */
  getSharedMoods(query: SharedCalendarQuery): string[]
  /** Returns the moods of the entries between two days, in order of time. */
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
   * Returns up to seven random entries: only those with the tags, or only those without. Leaves out blurred entries and sealed
   * time capsules. The same `seed` selects the same entries.
   */
  queryWidgetDiary(tagIds: readonly string[], showSelectedTag: boolean, seed?: number): Diary[]
  /** Returns the first picture of a random entry, or an empty list if there is none. */
  queryWidgetImage(seed?: number): ImageDiary[]

  /**
   * Saves an entry with its media and tag links in one transaction, and returns it as stored. `opened` is the entry as the
   * editor opened or last saved it. Media and tags that it has and `diary` hasn't are deleted. Changes that others have saved
   * meanwhile are kept and merged, also within the text.
   *
   * A new entry without an id gets one. A caller that may repeat a failed save must set the id itself, or the entry is stored
   * twice.
   */
  saveDiary(diary: Diary, opened: Diary | null): Diary
  /**
   * Updates only the columns in `changes`, and returns the stored entry. Returns null, and changes nothing, if the entry is
   * deleted or its text isn't `readText` any more.
   */
  changeDiary(id: string, changes: DiaryChanges, readText?: string | null): Diary | null
  /** Moves a time capsule to another day and adds a comment about it. Returns the entry, or null if it is deleted. */
  reburyCapsule(id: string, day: Pick<Diary, 'date' | 'time'>, comment: Comment): Diary | null
  /**
   * Sets the place of several entries. Skips deleted ones, and returns the number of changed entries. `updateDiaryPieceMood`
   * does the same for the mood.
   */
  updateDiaryPieceLocation(ids: readonly string[], place: NamedPlace, time: Instant): number
  updateDiaryPieceMood(ids: readonly string[], mood: string, time: Instant): number
  /** Moves entries with all that belongs to them into the recycle bin, or restores them. */
  markDiariesDeleted(ids: readonly string[], deleted: boolean, time: Instant): void
  /**
   * Deletes entries from the recycle bin for good, with their files. Keeps files that `unsaved` mentions, which are texts that
   * the page hasn't saved yet. Returns the number of deleted entries.
   */
  deleteDiariesForGood(ids: readonly string[], time: Instant, unsaved?: readonly string[]): number
  /** Deletes a new entry for good whose text was removed again in the editor, unless it has got other content meanwhile. */
  removeEmptied(editing: Editing, time: Instant, unsaved: readonly string[]): void
  /** Corrects wrong numbers of words, media and comments. */
  fixWordCountAndImageCount(): void
}

export interface NamedPlace {
  readonly location: string
  /**
   * Position of the place. It must be empty if it is unknown, because the position of the previous place would open the wrong
   * map.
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
   * Selects only the days that a change affects: those of the changed entries, and `leftDays`, from which entries were moved
   * away.
   */
  readonly changed?: { readonly diaries: readonly string[]; readonly leftDays: readonly CalendarDay[] }
}

export interface DiaryQuery extends DayRange {
  readonly keyword?: string
  /** The entry must have one of these moods. An empty list matches every entry. */
  readonly moods?: readonly string[]
  /** The entry must have one of these tags or one of their child tags. */
  readonly tagIds?: readonly string[]
  /** Entries with one of these tags match too, whatever their text, mood and other tags are. */
  readonly namedTagIds?: readonly string[]
}

export interface SearchLimit {
  readonly count: number
  readonly newestFirst: boolean
}
