/*
 * Draws the moods of one month as balls, with or without a glass bottle around them. The chosen
 * look selects a proportion, an outline for the moving balls and a table of ball sizes. The moods
 * are watched for the month, cut to a maximum, and their number picks the ball size from the
 * table. Glass is a separate drawing behind the balls and shares just the proportion with them.
 */
import { useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { sharedCalendarMoodsProvider } from '#app/state/share/calendar_picture_days.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { bottleOutline, framedOutline, type Outline } from '#app/widgets/balls/outline.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './mood_bottle.module.css'

interface Bottle {
  /** Width of the bottle divided by its height. */
  readonly ratio: number
  readonly outline: (width: number, height: number) => Outline
  /** Sizes of the mood balls: for up to `most` moods, `across` balls fit side by side. */
  readonly sizes: readonly (readonly [most: number, across: number])[]
}

/**
 * Rows must be sorted by their first number, because the first row that is large enough wins: 18
 * moods skip [15, 5] and take [20, 6]. The last row has to reach maxBalls, or a full bottle would
 * fall back to one ball across.
 */
const ballsInLargeBottle = [
  [15, 5],
  [20, 6],
  [30, 7],
  [40, 8],
] as const
const ballsInSmallBottle = [
  [15, 5],
  [20, 7],
  [40, 10],
] as const

const bottles = {
  none: { ratio: 1.6, outline: framedOutline, sizes: ballsInSmallBottle },
  bottle: { ratio: 0.7907949790794979, outline: bottleOutline, sizes: ballsInLargeBottle },
  bottleSmall: { ratio: 1.170807453416149, outline: bottleOutline, sizes: ballsInSmallBottle },
} as const satisfies Record<string, Bottle>

export type ShareCalendarMoodBottle = keyof typeof bottles

const maxBalls = 40
/**
 * One constant array, so that the memo for `shown` isn't recalculated on every render while there
 * are no moods yet.
 */
const none: readonly string[] = []

interface Props {
  readonly look: ShareCalendarMoodBottle
  /** First day of the month whose moods are shown. */
  readonly month: CalendarDay
}

/** Shows the moods of a month until today as balls in a glass bottle. */
export function MoodBottle({ look, month }: Props) {
  // A past month is shown whole, the current one up to today: on 10 March, the range is 1 to 10
  // March.
  const last = Math.min(TimeHelper.getMonthLastDate(month), useWatch(todayProvider)) as CalendarDay
  const wanted = { first: month, last, tagIds: [], newestFirst: false }
  const { value: moods = none, status } = useWatch(sharedCalendarMoodsProvider(wanted))
  const shown = useMemo(() => moods.slice(0, maxBalls), [moods])
  const { ratio, outline, sizes } = bottles[look]
  // Half the width divided by the balls across: 18 moods in the large bottle at a width of 300
  // give 300 / 2 / 6 = 25.
  const radius = useMemo(() => {
    const [, across = 1] = sizes.find(([most]) => shown.length <= most) ?? []
    return (width: number) => width / 2 / across
  }, [sizes, shown.length])
  return (
    <div className={styles.room} style={{ aspectRatio: ratio }} aria-busy={status !== 'value'}>
      {look !== 'none' && <Glass ratio={ratio} />}
      <MoodBalls moods={shown} outline={outline} radius={radius} label={S.yearBall} />
    </div>
  )
}

const width = 326

/**
 * Draws the glass bottle. Its inside has the same outline as the area in which the mood balls move, so that they touch the
 * glass.
 */
function Glass({ ratio }: { readonly ratio: number }) {
  const height = Math.trunc(width / ratio)
  // The lid stands on the body, whose top edge is at 15% of the height. For `bottle` the height is
  // 412 and 9% would be about 37, so the lid is limited to 30; `bottleSmall` has a height of 278
  // and a lid of about 25.
  const lid = Math.min(height * 0.09, 30)
  // Turns fractions of the bottle's size into viewBox units: with a height of 412, at(0.01, 0.27)
  // gives "3.3 111.2".
  const at = (x: number, y: number) => `${(x * width).toFixed(1)} ${(y * height).toFixed(1)}`
  const body = `M${at(0.01, 0.27)}L${at(0.01, 0.82)}C${at(0.01, 0.94)} ${at(0.08, 0.99)} ${at(0.2, 0.99)}
    L${at(0.8, 0.99)}C${at(0.92, 0.99)} ${at(0.99, 0.94)} ${at(0.99, 0.82)}L${at(0.99, 0.27)}
    C${at(0.99, 0.2)} ${at(0.95, 0.15)} ${at(0.9, 0.15)}L${at(0.1, 0.15)}
    C${at(0.05, 0.15)} ${at(0.01, 0.2)} ${at(0.01, 0.27)}Z`
  const shine = `M${at(0.045, 0.34)}V${height * 0.62}M${at(0.045, 0.67)}V${height * 0.7}`
  return (
    <svg className={styles.glass} viewBox={`0 0 ${width} ${height}`} aria-hidden>
      <path d={body} transform="translate(-8 6)" fill="var(--primary-container)" opacity=".75" />
      <path d={body} fill="var(--card)" />
      <path d={body} fill="var(--primary-container)" opacity=".14" />
      <path d={shine} stroke="var(--card)" strokeWidth="5" strokeLinecap="round" />
      <g fill="none" stroke="currentColor" strokeWidth="2">
        <path d={body} />
        <rect
          x={width * 0.13}
          y={height * 0.15 - lid}
          width={width * 0.74}
          height={lid}
          rx="8"
          fill="var(--card)"
        />
      </g>
    </svg>
  )
}
