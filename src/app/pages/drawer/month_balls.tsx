import { type RefObject, useCallback, useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { moodsOfDaysProvider } from '#app/state/calendar/moods_of_days.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { drawerGameProvider } from '#app/state/drawer/drawer_game.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { box } from '#app/widgets/balls/outline.ts'
import { within } from '#common/numbers/within.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

interface Props {
  /** On which balls come to lie, so that none hides what it says. */
  readonly version: RefObject<HTMLElement | null>
}

/** What is free below the lists, in points, and how much of it balls can fill. */
const footHeight = 130
const fullest = 0.62

/** Up to so many balls, half the drawer is as wide as so many are. */
const sizes = [
  [15, 5],
  [20, 6],
  [30, 7],
  [40, 9],
  [Number.POSITIVE_INFINITY, 10],
] as const

/** The moods of this month, which roll behind everything in the drawer and lie at its foot. */
export function MonthBalls({ version }: Props) {
  const today = useWatch(todayProvider)
  const mode = useWatch(diaryConfigStateProvider, ({ ballConfig }) => ballConfig.displayMode)
  const dropped = useWatch(drawerGameProvider, (game) => game.dropped)
  // Balls stay where they are while other things of the entries change.
  const listed = useWatch(moodsOfDaysProvider(TimeHelper.getMonthFirstDay(today), today)).value?.join('\n')
  const { moods, shares, radius } = useMemo(() => {
    const all = listed ? listed.split('\n') : []
    const radius = (width: number) => {
      const [, across] = sizes.find(([most]) => all.length <= most) ?? sizes[0]
      const fits = Math.sqrt((fullest * width * footHeight) / Math.max(1, all.length) / Math.PI)
      return within(Math.min(width / 2 / across, fits), 13, 50)
    }
    if (mode === 'oneToOne') return { moods: all, radius }
    const shares = sharesOf(all)
    return { moods: [...shares.keys()], shares, radius: (width: number) => width / 10 }
  }, [listed, mode])
  const shelf = useCallback(() => {
    const words = version.current
    if (!words || words.offsetWidth === 0) return undefined
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = words
    const radius = offsetHeight / 2
    return { left: offsetLeft, right: offsetLeft + offsetWidth, y: offsetTop + radius, radius }
  }, [version])
  if (listed === undefined) return null
  const look = { moods, radius, shelf, outline: box, ...(shares && { shares }) }
  return <MoodBalls {...look} above={0.6} dropped={dropped} label={S.yearBall} />
}

/** One ball for each mood, whose area grows with the number of its entries. */
function sharesOf(moods: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const mood of moods) counts.set(mood, (counts.get(mood) ?? 0) + 1)
  const most = Math.max(...counts.values())
  return new Map(Array.from(counts, ([mood, count]) => [mood, (1 + Math.sqrt(count / most)) / 2]))
}
