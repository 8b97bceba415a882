import { boolean, integer, type Kind, nested, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { isSame } from '#common/records/same.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'

/**
 * 1 one day, 2 all, 3 this day in other years, 4 time capsules, 5 with comments, 6 with stars, 7 without tags,
 * 8 the chosen month and day over the years, 11 one tag.
 */
export type HomeMode = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 11

/** A day as an ISO text: "2024-05-06T00:00:00.000Z". */
const isoDay: Kind<DayMs> = {
  fromJson(json) {
    const day = typeof json === 'string' ? new Date(json).setUTCHours(0, 0, 0, 0) : Number.NaN
    if (Number.isNaN(day)) throw new TypeError('not a date')
    return day as DayMs
  },
  toJsonText: (day) => JSON.stringify(new Date(day)),
  toString: String,
}

const fields = record('HomeDiaryType', {
  type: integer<HomeMode>(),
  /** The tag of mode 11, otherwise empty. */
  id: text().default(''),
  /** For a tag only: the list shows just the entries of `calendarDate`. */
  filterCalendar: boolean().default(false),
  calendarDate: nested(isoDay).nullable(),
})

/** Which entries the home page lists. */
export const HomeDiaryType = {
  ...fields,
  valueOf: (type: HomeMode): HomeDiaryType => fields.of({ type }),
  valueOfTag: (id: string): HomeDiaryType => fields.of({ type: 11, id }),
}

export type HomeDiaryType = ReturnType<typeof fields.of>

const is = (mode: HomeDiaryType, ...types: HomeMode[]): boolean =>
  types.some((type) => isSame(mode, HomeDiaryType.valueOf(type)))

export const HomeDiaryTypeExt = {
  isCalendar: (mode: HomeDiaryType): boolean => is(mode, 1),
  isAll: (mode: HomeDiaryType): boolean => is(mode, 2),
  isThisDayThatYear: (mode: HomeDiaryType): boolean => is(mode, 3),
  isCalendarFive: (mode: HomeDiaryType): boolean => is(mode, 8),
  isTag: ({ id }: HomeDiaryType): boolean => id !== '',

  hasOrder: (mode: HomeDiaryType): boolean => !is(mode, 1, 8),
  canShare: (mode: HomeDiaryType): boolean => is(mode, 1, 3, 4, 8) || HomeDiaryTypeExt.isTag(mode),
  notShowPinDiaries: (mode: HomeDiaryType): boolean => is(mode, 3, 4, 5, 6, 7, 8),

  /** Empty for a tag, which has a name of its own. */
  title(mode: HomeDiaryType): string {
    const titles: Record<HomeMode, string> = {
      1: S.calendarCellStyleCalendar,
      2: S.allDiary,
      3: S.thatDay,
      4: S.timeCapsuleTitle,
      5: S.mineComments,
      6: S.starDiary,
      7: S.noTagDiary,
      8: S.fiveYearDiary,
      11: '',
    }
    return is(mode, mode.type) ? (titles[mode.type] ?? '') : ''
  },
}
