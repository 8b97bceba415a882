import type { Editing } from '#common/editing/editing.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import type { OutlineQuery } from '#common/records/entries/outline_query.ts'
import type { SharedDays } from '#common/records/entries/shared_days.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import type { FoundDiary } from '#common/records/search/found_diary.ts'
import type { PeriodStatistics } from '#common/records/statistics/period_statistics.ts'
import type { StatisticalBasic } from '#common/records/statistics/statistical_basic.ts'
import type { ImageDiary } from '#common/records/widgets/widget_data.ts'
import type { DayRange } from '#common/time/day_bounds.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'

/**
 * The diary's entries. Unless a call says otherwise, it answers those that are not deleted, each with its media, its
 * comments with theirs, and its tag links, without what is deleted of these.
 */
export interface DiaryPieceDao {
  queryDiaryById(id: string): Diary | null
  queryDiariesByIds(ids: readonly string[]): Diary[]
  /**
   * From the earliest day on. Ten thousand entries keep everybody else waiting for two seconds: a number of entries or
   * words comes from `queryStatisticalBasic`, a list from `getOutlines`.
   */
  getDiaries(): Diary[]
  queryDiariesByDate(day: DayMs): Diary[]

  /** The entries of a list in short, in any order but for the timeline's. */
  getOutlines(wanted: OutlineQuery): DiaryOutline[]
  /** Of changed entries those that still live, and which of them belong into a list, on whatever page. */
  getChangedOutlines(
    ids: readonly string[],
    wanted: OutlineQuery,
  ): { readonly living: DiaryOutline[]; readonly wanted: string[] }

  /**
   * Entries that hold every word, in their own text, place and mood or together in one comment, and pass all other
   * conditions. Words stand between blanks; letter case doesn't matter. They come in short, since a common word is in
   * thousands of them. `first` asks for so many from one end; fewer are all that there are.
   */
  findDiaries(wanted: DiaryQuery, first?: FirstDiaries): FoundDiary[]
  /** What has become of found entries. */
  getFoundDiaries(ids: readonly string[]): FoundDiary[]
  /** Reads ahead what the first search after a start has to read. There is time for it until the first word is typed. */
  prepareSearch(): void

  /** What lies in the recycle bin, the last deleted first: the entries alone, without what belongs to them. */
  queryAllDeletedDiary(): Diary[]
  /** The entries among these that are deleted. */
  queryDeletedDiariesByIds(ids: readonly string[]): Diary[]
  /** How many entries there are beside the three that every diary begins with. */
  getUserDiariesCountForOnboarding(): number

  /** The entries of this month and day in all years before the date's own, with or without the tags as in `queryWidgetDiary`. */
  getThisDayThatYear(date: DayMs, tagIds?: readonly string[], showSelectedTag?: boolean): Diary[]
  /** What the calendar shows, for every day that has entries; among changed days also for those that have none now. */
  getCalendarInfo(wanted?: CalendarQuery): DiaryCount[]
  /** The same for what is to leave the diary as a picture: it tells nothing of what is blurred or sealed. */
  getSharedDays(wanted: SharedDays): DiaryCount[]
  /** The moods of the entries in such a picture. */
  getSharedMoods(wanted: SharedDays): string[]
  /** The moods of the entries from one day to another, in their order. */
  getMoods(first: DayMs, last: DayMs): string[]
  /** `TimeHelper.defaultMinDate` while there is no entry. */
  getFirstDiaryDay(): DayMs
  /** The latest day that has an entry with the tag or with one below it. */
  getLatestDayOfTag(tagId: string): DayMs | null
  queryStatisticalBasic(): StatisticalBasic
  /** The same for some days, and what was chosen most often on them. Both ends belong to them. */
  getPeriodStatistics(first: DayMs, last: DayMs): PeriodStatistics

  /** Up to a hundred entries by chance, in an order of chance. Time capsules stay out. */
  dealReview(config: RandomReviewConfigEntity): string[]
  /**
   * Up to seven entries by chance, only those with the tags or only those without. What is blurred
   * or sealed stays out. The same `lot` draws the same ones again.
   */
  queryWidgetDiary(tagIds: readonly string[], showSelectedTag: boolean, lot?: number): Diary[]
  /** The first picture of an entry by chance; nothing while there is none. */
  queryWidgetImage(lot?: number): ImageDiary[]

  /**
   * Saves an entry together with its media and tag links, all or nothing, and answers it as it is now stored. What it
   * had when it was opened or last saved, and has no more, is deleted; what came from elsewhere meanwhile stays, words
   * within its text among it. A new entry gets its id here if it has none; whoever may have to repeat a save gives it
   * one, or there will be two.
   */
  saveDiary(diary: Diary, opened: Diary | null): Diary
  /**
   * Writes only these columns, over whatever the others hold by now, and answers the entry as it is then stored. Null
   * when it lies in the recycle bin, or when its text is no longer the one that the change was made from.
   */
  changeDiary(id: string, changes: DiaryChanges, readText?: string | null): Diary | null
  /** Moves a time capsule to another day, with a comment that says so. Answers it, or null when it is deleted. */
  reburyCapsule(id: string, day: Pick<Diary, 'date' | 'time'>, comment: Comment): Diary | null
  /** This and the next leave alone what lies in the recycle bin, and answer how many entries they have changed. */
  updateDiaryPieceLocation(ids: readonly string[], place: NamedPlace, time: Millis): number
  updateDiaryPieceMood(ids: readonly string[], mood: string, time: Millis): number
  /** Puts entries with all that belongs to them into the recycle bin, or takes them out as they went in. */
  markDiariesDeleted(ids: readonly string[], deleted: boolean, time: Millis): void
  /**
   * Takes entries out of the recycle bin for ever, with their files, except those that the page's own texts name. Answers
   * how many entries were there.
   */
  deleteDiariesForGood(ids: readonly string[], time: Millis, unsaved?: readonly string[]): number
  /** The same for an entry that began on the page and was emptied there, unless something else has come into it by now. */
  removeEmptied(editing: Editing, time: Millis, unsaved: readonly string[]): void
  /** Writes the true numbers of words, media and comments where an entry or a comment has others. */
  fixWordCountAndImageCount(): void
}

export interface NamedPlace {
  readonly location: string
  /** Where it lies, or that nobody knows: that of another place would open the wrong map. */
  readonly extra: DiaryLocationExtra
}

/** All days, or else some of them, with all their entries or only those of a tag. */
export interface CalendarQuery {
  readonly tagId?: string
  /** The last days before that one which have so many entries between them, or all that are left. */
  readonly last?: { readonly before: DayMs | null; readonly atLeast: number }
  /** Days that a change concerns. */
  readonly changed?: { readonly diaries: readonly string[]; readonly leftDays: readonly DayMs[] }
}

export interface DiaryQuery extends DayRange {
  readonly keyword?: string
  /** An entry has one of these moods; none sets no condition. */
  readonly moods?: readonly string[]
  /** One of these or of the tags below them. */
  readonly tagIds?: readonly string[]
  /** The entries with one of these come too, whatever they say. */
  readonly namedTagIds?: readonly string[]
}

export interface FirstDiaries {
  readonly count: number
  readonly newestFirst: boolean
}
