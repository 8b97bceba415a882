import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { Language } from '#common/texts/language.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { WidgetConfig } from './widget_config.ts'

/** An entry as a widget shows it. */
export interface WidgetDiary {
  readonly id: string
  readonly content: string
  /** Path of the first image, or an empty string. */
  readonly image: string
  readonly datetime: Instant
}

/** An image of an entry. */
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
  /** Whether the app is locked. Then the data contains nothing of the diary. */
  readonly isLocked: boolean
  /** Whether the app has a lock. If so, the widgets become empty when the connection to the core ends. */
  readonly hasLock: boolean
  readonly language: Language
  /** How many ms the app's clock is ahead of the computer's. */
  readonly clockOffset: number
  readonly config: WidgetConfig
  /** The user's signature. */
  readonly sign: string
  /** A few random entries. */
  readonly randomDiary: readonly WidgetDiary[]
  /** Entries of earlier years, each with the coming day that has the same date. */
  readonly thatDayDiary: readonly { readonly date: CalendarDay; readonly diary: WidgetDiary }[]
  readonly imageDiary: ImageDiary | null
  /** The days of this month that have entries. */
  readonly monthDiaryInfo: readonly DiaryCount[]
}

/** Replaces the data of the diary while the app is locked. Only the widgets' settings remain. */
export const lockedWidgetData = {
  isLocked: true,
  sign: '',
  randomDiary: [],
  thatDayDiary: [],
  imageDiary: null,
  monthDiaryInfo: [],
} as const satisfies Partial<WidgetData>
