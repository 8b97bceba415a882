/*
 * Turns the moods of a year into balls in a box, or into a message if there is nothing to roll.
 * The moods are watched as a list, joined into one text and converted to balls according to the
 * display mode.
 */
import { useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { moodsToShareProvider } from '#app/state/calendar/days_to_share.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { ballsOf } from '#app/widgets/balls/balls_of.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { frame } from '#app/widgets/balls/outline.ts'
import { S } from '#common/texts/s.ts'
import styles from './year_balls.module.css'
import { daysOf, type YearLook } from './year_look.ts'

/** The moods of a year, which roll in a box of their own. */
export function YearBalls({ look }: { readonly look: YearLook }) {
  const mode = useWatch(diaryConfigStateProvider, ({ ballConfig }) => ballConfig.displayMode)
  // A joined text compares by value. A new list with the same moods therefore leaves the memo
  // below valid, and the balls aren't computed again.
  const listed = useWatch(moodsToShareProvider(daysOf(look))).value?.join('\n')
  const balls = useMemo(() => ballsOf(listed ?? '', mode), [listed, mode])
  // Balls that are switched off take precedence over an empty year. In all other cases this is
  // false, and the box shows the balls or, without a value so far, nothing.
  const words = look.hasBalls ? listed === '' && S.noMoodBallYet : S.yearBallDisabled
  return (
    <div className={styles.box} aria-busy={listed === undefined}>
      {words || (listed && <MoodBalls {...balls} outline={frame} label={S.yearBall} />)}
    </div>
  )
}
