import { boolean, type Codec, integer, nested, text } from '#common/records/field.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Lists of entries that the home page can show. The settings store these numbers. */
export const HomeEntryList = {
  /** The list of the entries of one day, which is selected in the calendar. */
  calendar: 1,
  all: 2,
  /** The list of all entries that have today's month and day, from all years. */
  thisDayThatYear: 3,
  capsules: 4,
  commented: 5,
  starred: 6,
  untagged: 7,
  /** The list of entries with the month and day that are selected in the calendar, over several years. */
  calendarFive: 8,
  tag: 11,
} as const

export type HomeEntryList = (typeof HomeEntryList)[keyof typeof HomeEntryList]

/** Converts a day to an ISO text such as "2024-05-06T00:00:00.000Z", and back. */
const isoDay: Codec<CalendarDay> = {
  fromJson(json) {
    const day = typeof json === 'string' ? new Date(json).setUTCHours(0, 0, 0, 0) : Number.NaN
    if (Number.isNaN(day)) throw new TypeError('not a date')
    return day as CalendarDay
  },
  toJsonText: (day) => JSON.stringify(new Date(day)),
}

const fields = record('HomeDiaryType', {
  type: integer<HomeEntryList>(),
  /** Id of the tag whose entries are listed. Empty for every other list. */
  id: text().default(''),
  /** Whether the list of a tag only shows the entries of the day `calendarDate`. */
  filterCalendar: boolean().default(false),
  calendarDate: nested(isoDay).nullable(),
})

export type HomeDiaryType = ReturnType<typeof fields.of>

const isMode = (mode: HomeDiaryType, ...names: (keyof typeof HomeEntryList)[]): boolean =>
  names.some((name) => isDeepEqual(mode, HomeDiaryType.valueOf(HomeEntryList[name])))

/** Says which entries the home page lists. */
export const HomeDiaryType = {
  ...fields,
  valueOf: (type: HomeEntryList): HomeDiaryType => fields.of({ type }),
  valueOfTag: (id: string): HomeDiaryType => fields.of({ type: HomeEntryList.tag, id }),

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

  /** Returns the title of a list on the home page. It is empty for the list of a tag, where the tag's own name is shown. */
  title(mode: HomeDiaryType): string {
    const titles: Record<HomeEntryList, string> = {
      [HomeEntryList.calendar]: S.calendarCellStyleCalendar,
      [HomeEntryList.all]: S.allDiary,
      [HomeEntryList.thisDayThatYear]: S.thatDay,
      [HomeEntryList.capsules]: S.timeCapsuleTitle,
      [HomeEntryList.commented]: S.mineComments,
      [HomeEntryList.starred]: S.starDiary,
      [HomeEntryList.untagged]: S.noTagDiary,
      [HomeEntryList.calendarFive]: S.fiveYearDiary,
      [HomeEntryList.tag]: '',
    }
    return isDeepEqual(mode, HomeDiaryType.valueOf(mode.type)) ? (titles[mode.type] ?? '') : ''
  },
}
