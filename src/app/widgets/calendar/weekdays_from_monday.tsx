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
 * The names of the weekdays above the seven columns of a month. This week always begins on Monday, whatever the user has chosen
 * for the home page's calendar.
 */
export const WeekdaysFromMonday = ({ className }: { readonly className: string | undefined }) =>
  weekdays.map((weekday) => (
    <span key={weekday} className={className}>
      {S[weekday]}
    </span>
  ))
