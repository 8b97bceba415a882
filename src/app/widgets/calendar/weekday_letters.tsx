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

/** Heads the seven columns of a month. The week begins with Monday here, whatever the calendar of the home page does. */
export const WeekdayLetters = ({ className }: { readonly className: string | undefined }) =>
  weekdays.map((weekday) => (
    <span key={weekday} className={className}>
      {S[weekday]}
    </span>
  ))
