import { type RefObject, useCallback, useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { moodsOfDaysProvider } from '#app/state/calendar/moods_of_days.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { drawerGameProvider } from '#app/state/drawer/drawer_game.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { ballsOf } from '#app/widgets/balls/balls_of.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { box } from '#app/widgets/balls/outline.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

interface Props {
  /** On which balls come to lie, so that none hides what it says. */
  readonly version: RefObject<HTMLElement | null>
}

/** What is free below the lists, in points, and how much of it balls can fill. */
const footHeight = 130
const fullest = 0.62

/** The moods of this month, which roll behind everything in the drawer and lie at its foot. */
export function MonthBalls({ version }: Props) {
  const today = useWatch(todayProvider)
  const mode = useWatch(diaryConfigStateProvider, ({ ballConfig }) => ballConfig.displayMode)
  const dropped = useWatch(drawerGameProvider, (game) => game.dropped)
  const listed = useWatch(moodsOfDaysProvider(TimeHelper.getMonthFirstDay(today), today)).value?.join('\n')
  const balls = useMemo(() => {
    const balls = ballsOf(listed ?? '', mode)
    if (mode === 'grouped') return balls
    const fits = (width: number) =>
      Math.sqrt((fullest * width * footHeight) / Math.max(1, balls.moods.length) / Math.PI)
    return { ...balls, radius: (width: number) => Math.max(13, Math.min(balls.radius(width), fits(width))) }
  }, [listed, mode])
  const shelf = useCallback(() => {
    const words = version.current
    if (!words || words.offsetWidth === 0) return undefined
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = words
    const radius = offsetHeight / 2
    return { left: offsetLeft, right: offsetLeft + offsetWidth, y: offsetTop + radius, radius }
  }, [version])
  if (listed === undefined) return null
  return <MoodBalls {...balls} shelf={shelf} outline={box} above={0.6} dropped={dropped} label={S.yearBall} />
}
