import { boolean, type Codec, integer, nested, text } from '#common/records/field.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** What the home page can list. These numbers are stored. */
export const HomeEntryFilter = {
  /** The entries of one day. */
  calendar: 1,
  all: 2,
  /** The entries of today's month and day in all years. */
  thisDayThatYear: 3,
  capsules: 4,
  commented: 5,
  starred: 6,
  untagged: 7,
  /** The entries of the selected month and day over several years. */
  calendarFive: 8,
  tag: 11,
} as const

export type HomeEntryFilter = (typeof HomeEntryFilter)[keyof typeof HomeEntryFilter]

/** A day as an ISO text, such as "2024-05-06T00:00:00.000Z". */
const isoDay: Codec<CalendarDay> = {
  fromJson(json) {
    const day = typeof json === 'string' ? new Date(json).setUTCHours(0, 0, 0, 0) : Number.NaN
    if (Number.isNaN(day)) throw new TypeError('not a date')
    return day as CalendarDay
  },
  toJsonText: (day) => JSON.stringify(new Date(day)),
}

const fields = record('HomeDiaryType', {
  type: integer<HomeEntryFilter>(),
  /** Id of the tag. Empty in every other mode. */
  id: text().default(''),
  /** Only for a tag: whether the list is limited to the entries of `calendarDate`. */
  filterCalendar: boolean().default(false),
  calendarDate: nested(isoDay).nullable(),
})

export type HomeDiaryType = ReturnType<typeof fields.of>

const isMode = (mode: HomeDiaryType, ...names: (keyof typeof HomeEntryFilter)[]): boolean =>
  names.some((name) => isDeepEqual(mode, HomeDiaryType.valueOf(HomeEntryFilter[name])))

/** Selects which entries the home page lists. */
export const HomeDiaryType = {
  ...fields,
  valueOf: (type: HomeEntryFilter): HomeDiaryType => fields.of({ type }),
  valueOfTag: (id: string): HomeDiaryType => fields.of({ type: HomeEntryFilter.tag, id }),

  isCalendar: (mode: HomeDiaryType): boolean => isMode(mode, 'calendar'),
  isAll: (mode: HomeDiaryType): boolean => isMode(mode, 'all'),
  isThisDayThatYear: (mode: HomeDiaryType): boolean => isMode(mode, 'thisDayThatYear'),
  isCalendarFive: (mode: HomeDiaryType): boolean => isMode(mode, 'calendarFive'),
  isTag: ({ id }: HomeDiaryType): boolean => id !== '',

  hasOrder: (mode: HomeDiaryType): boolean => !isMode(mode, 'calendar', 'calendarFive'),
  canShare: (mode: HomeDiaryType): boolean =>
    isMode(mode, 'calendar', 'thisDayThatYear', 'capsules', 'calendarFive') || HomeDiaryType.isTag(mode),
  notShowPinDiaries: (mode: HomeDiaryType): boolean =>
    isMode(mode, 'thisDayThatYear', 'capsules', 'commented', 'starred', 'untagged', 'calendarFive'),

  /** Returns the title of a list. It is empty for a tag, which has a name of its own. */
  title(mode: HomeDiaryType): string {
    const titles: Record<HomeEntryFilter, string> = {
      [HomeEntryFilter.calendar]: S.calendarCellStyleCalendar,
      [HomeEntryFilter.all]: S.allDiary,
      [HomeEntryFilter.thisDayThatYear]: S.thatDay,
      [HomeEntryFilter.capsules]: S.timeCapsuleTitle,
      [HomeEntryFilter.commented]: S.mineComments,
      [HomeEntryFilter.starred]: S.starDiary,
      [HomeEntryFilter.untagged]: S.noTagDiary,
      [HomeEntryFilter.calendarFive]: S.fiveYearDiary,
      [HomeEntryFilter.tag]: '',
    }
    return isDeepEqual(mode, HomeDiaryType.valueOf(mode.type)) ? (titles[mode.type] ?? '') : ''
  },
}
