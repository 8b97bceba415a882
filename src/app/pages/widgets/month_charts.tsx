import type { ReactNode } from 'react'
import { WeekdaysFromMonday } from '#app/widgets/calendar/weekdays_from_monday.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import type { WidgetColour, WidgetPartColours } from '#common/records/widgets/widget_config.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { weeksOfMonth } from '#common/time/month.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { usePhotoWithRetry } from './use_photo_with_retry.ts'
import styles from './widget_layouts.module.css'
import { widgetCssColor } from './widget_layouts.tsx'

interface BarsProps {
  readonly part: WidgetPartColours
  /** Height of each bar as a share of the chart's height, from 0 to 1. */
  readonly shares: readonly number[]
}

export function MonthBars({ part, shares }: BarsProps) {
  const [track, bar] = [widgetCssColor(part, 'barBackgroundColor'), widgetCssColor(part, 'barColor')]
  return (
    <div className={styles.bars}>
      {shares.map((share, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the days never change their order
        <div key={index} className={styles.track} style={{ background: track }}>
          <div className={styles.bar} style={{ background: bar, height: `${share * 100}%` }} />
        </div>
      ))}
    </div>
  )
}

interface DaysProps {
  /** Any day of the month that the calendar shows. */
  readonly month: CalendarDay
  readonly children: (day: CalendarDay) => ReactNode
}

/**
 * Calendar of a month, with one row for each week. Each cell has its day in `data-day`, because the widget handles taps as a
 * whole.
 */
export function MonthDays({ month, children }: DaysProps) {
  return (
    <div className={styles.days}>
      <WeekdaysFromMonday className={styles.weekday} />
      {weeksOfMonth(month, 1)
        .flat()
        .map((day) => (
          <div key={day} className={styles.day} data-day={day}>
            {TimeHelper.isSameYearMonth(day, month) && children(day)}
          </div>
        ))}
    </div>
  )
}

/** Background and text colour of a day for each heat level, from the lowest to the highest. */
export type HeatLevels = readonly (readonly [fill: string, ink: string])[]

const names = ['Zero', 'One', 'Two', 'Three', 'Four'] as const

export const heatLevelsOf = (part: WidgetPartColours): HeatLevels =>
  names.map((name) => {
    const [backgroundColour, textColour]: [WidgetColour, WidgetColour] = [
      `level${name}Color`,
      `level${name}FontColor`,
    ]
    return [widgetCssColor(part, backgroundColour), widgetCssColor(part, textColour)]
  })

export function HeatDay({
  day,
  level,
}: {
  readonly day: CalendarDay
  readonly level: HeatLevels[number] | undefined
}) {
  const [background, color] = level ?? []
  return (
    <span className={styles.mood} style={{ background, color, fontSize: 'inherit' }}>
      {CalendarDay.dayOfMonth(day)}
    </span>
  )
}

interface MoodProps {
  readonly day: CalendarDay
  /** Mood icon of the day, or an empty string if the day has none. */
  readonly mood: string
  readonly hasNumber: boolean
}

/** Calendar cell that shows the mood of a day, or the day's number if it has no mood. */
export function MoodDay({ day, mood, hasNumber }: MoodProps) {
  if (mood === '') return <span className={styles.empty}>{CalendarDay.dayOfMonth(day)}</span>
  return (
    <>
      <span className={styles.mood}>
        <MoodIcon mood={mood} />
      </span>
      {hasNumber && <span className={styles.number}>{CalendarDay.dayOfMonth(day)}</span>}
    </>
  )
}

interface PhotoProps {
  readonly day: CalendarDay
  /** Address of the day's photo, or an empty string if the day has none. */
  readonly photo: string
}

/** Calendar cell that shows the photo of a day, or an empty frame if it has none. */
export function PhotoDay({ day, photo: address }: PhotoProps) {
  const { photo, onError } = usePhotoWithRetry(address)
  const isFuture = day > TimeHelper.getUtcDate()
  return (
    <>
      {photo === '' ? (
        <span className={styles.blank} data-coming={isFuture} />
      ) : (
        <img className={styles.photo} src={photo} alt="" loading="lazy" onError={onError} />
      )}
      <span className={styles.number}>{CalendarDay.dayOfMonth(day)}</span>
    </>
  )
}
