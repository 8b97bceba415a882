import { type RefObject, useCallback, useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { moodsInPeriodProvider } from '#app/state/calendar/moods_in_period.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { avatarDragGameProvider } from '#app/state/drawer/avatar_drag_game.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { moodBallSizes } from '#app/widgets/balls/mood_ball_sizes.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { boxOutline } from '#app/widgets/balls/outline.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

interface Props {
  /** The version text at the bottom of the drawer. Mood balls come to rest on it, so that none covers it. */
  readonly version: RefObject<HTMLElement | null>
}

/**
 * Height in points of the drawer's free space below its lists. `maxFillShare` is the share of that space that the mood balls
 * may fill.
 */
const footHeight = 130
const maxFillShare = 0.62
/**
 * Length in points by which the stem of a leaf-shaped mood reaches beyond its ball. So much space stays free around the version
 * text.
 */
const stemLength = 5

/** The moods of this month as balls, which roll behind the drawer's content and come to rest at the bottom. */
export function MonthMoodBalls({ version }: Props) {
  const today = useWatch(todayProvider)
  const mode = useWatch(diaryConfigStateProvider, ({ ballConfig }) => ballConfig.displayMode)
  const dropped = useWatch(avatarDragGameProvider, (game) => game.dropped)
  const moodList = useWatch(moodsInPeriodProvider(TimeHelper.getMonthFirstDay(today), today)).value?.join(
    '\n',
  )
  const balls = useMemo(() => {
    const balls = moodBallSizes(moodList ?? '', mode)
    if (mode === 'grouped') return balls
    const fittingRadius = (width: number) =>
      Math.sqrt((maxFillShare * width * footHeight) / Math.max(1, balls.moods.length) / Math.PI)
    return {
      ...balls,
      radius: (width: number) => Math.max(13, Math.min(balls.radius(width), fittingRadius(width))),
    }
  }, [moodList, mode])
  const shelf = useCallback(() => {
    const element = version.current
    if (!element || element.offsetWidth === 0) return undefined
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = element
    const middle = offsetHeight / 2
    return {
      left: offsetLeft,
      right: offsetLeft + offsetWidth,
      y: offsetTop + middle,
      radius: middle + stemLength,
    }
  }, [version])
  if (moodList === undefined) return null
  return (
    <MoodBalls
      {...balls}
      shelf={shelf}
      outline={boxOutline}
      above={0.6}
      dropped={dropped}
      label={S.yearBall}
    />
  )
}
