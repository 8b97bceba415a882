import { S } from '#common/texts/s.ts'

const weekdays = [
  'weekdayMon',
  'weekdayTue',
  'weekdayWed',
  'weekdayThu',
  'weekdayFri',
  'weekdaySat',
  'weekdaySun',
] as const

/**
 * The headings of a month's seven columns. The week always begins on Monday here, whatever the user has chosen for the home
 * page's calendar.
 */
export const WeekdayLetters = ({ className }: { readonly className: string | undefined }) =>
  weekdays.map((weekday) => (
    <span key={weekday} className={className}>
      {S[weekday]}
    </span>
  ))
