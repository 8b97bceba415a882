import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { Language } from '#common/texts/language.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { WidgetConfig } from './widget_config.ts'

/** An entry as a widget shows it. */
export interface WidgetDiary {
  readonly id: string
  readonly content: string
  /** The path of its first picture, or the empty text. */
  readonly image: string
  readonly datetime: Millis
}

/** An entry's picture, by itself. */
export interface ImageDiary {
  readonly id: string
  readonly datetime: DayMs
  readonly image: string
}

/**
 * All that the widgets of the home screen show. It goes on for some days, since they are drawn from what they were sent last
 * when the diary is away.
 */
export interface WidgetData {
  /** Then it holds nothing of the diary. */
  readonly isLocked: boolean
  /** The diary has a lock, which comes down when the diary goes away. */
  readonly hasLock: boolean
  readonly language: Language
  /** How far the diary's clock runs ahead of the machine's. */
  readonly clockOffset: number
  readonly config: WidgetConfig
  /** The person's signature. */
  readonly sign: string
  /** A few by chance. */
  readonly randomDiary: readonly WidgetDiary[]
  /** Entries of earlier years, each with the coming day whose date it has. */
  readonly thatDayDiary: readonly { readonly date: DayMs; readonly diary: WidgetDiary }[]
  readonly imageDiary: ImageDiary | null
  /** The days of this month that have entries. */
  readonly monthDiaryInfo: readonly DiaryCount[]
}

/** All that is to be seen of a locked diary, beside its colours. */
export const lockedAway = {
  isLocked: true,
  sign: '',
  randomDiary: [],
  thatDayDiary: [],
  imageDiary: null,
  monthDiaryInfo: [],
} as const satisfies Partial<WidgetData>
