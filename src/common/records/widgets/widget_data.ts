import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { Language } from '#common/texts/language.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { WidgetConfig } from './widget_config.ts'

/** An entry in the form in which a home screen widget shows it. */
export interface WidgetDiary {
  readonly id: string
  readonly content: string
  /** Path of the entry's first image, or an empty string. */
  readonly image: string
  readonly datetime: Instant
}

/** An image of an entry for a home screen widget. */
export interface ImageDiary {
  readonly id: string
  readonly datetime: CalendarDay
  readonly image: string
}

/**
 * Everything that the home screen widgets show. It covers several days, because widgets go on showing the latest data while the
 * app isn't running.
 */
export interface WidgetData {
  /** Whether the app is locked. If so, the data for the widgets contains nothing of the diary. */
  readonly isLocked: boolean
  /** Whether the user has set up an app lock. If so, the widgets become empty when the connection to the core ends. */
  readonly hasLock: boolean
  readonly language: Language
  /** Time in ms by which the app's clock is ahead of the computer's clock. */
  readonly clockOffset: number
  readonly config: WidgetConfig
  /** Signature from the user's profile. */
  readonly sign: string
  /** A few entries, chosen at random. */
  readonly randomDiary: readonly WidgetDiary[]
  /** Entries of earlier years whose date comes again in the next days. `date` is the coming day, which may be today. */
  readonly thatDayDiary: readonly { readonly date: CalendarDay; readonly diary: WidgetDiary }[]
  readonly imageDiary: ImageDiary | null
  /** Summaries of the days in this month that have entries. */
  readonly monthDiaryInfo: readonly DiaryCount[]
}

/** Replaces the diary's data in the widgets while the app is locked. Only the widgets' settings remain. */
export const lockedWidgetData = {
  isLocked: true,
  sign: '',
  randomDiary: [],
  thatDayDiary: [],
  imageDiary: null,
  monthDiaryInfo: [],
} as const satisfies Partial<WidgetData>
