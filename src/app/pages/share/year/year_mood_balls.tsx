/*
 * Shows the mood balls for the year and tags of a look, or a message in their place. It loads the
 * moods with the same query that the calendar layouts use for their days, so the tag filter
 * applies here too.
 */
import { useMemo } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { sharedCalendarMoodsProvider } from '#app/state/share/calendar_picture_days.ts'
import { moodBallSizes } from '#app/widgets/balls/mood_ball_sizes.ts'
import { MoodBalls } from '#app/widgets/balls/mood_balls.tsx'
import { framedOutline } from '#app/widgets/balls/outline.ts'
import { S } from '#common/texts/s.ts'
import { sharedDaysOf, type YearLook } from './year_look.ts'
import styles from './year_mood_balls.module.css'

export function YearMoodBalls({ look }: { readonly look: YearLook }) {
  const mode = useWatch(diaryConfigStateProvider, ({ ballConfig }) => ballConfig.displayMode)
  // Undefined as long as there is no value. Joining the moods makes equal lists compare as equal,
  // so the balls are computed again only if a mood or the mode changes.
  const moodList = useWatch(sharedCalendarMoodsProvider(sharedDaysOf(look))).value?.join('\n')
  const balls = useMemo(() => moodBallSizes(moodList ?? '', mode), [moodList, mode])
  // If balls are disabled, that message wins, even while the moods are still loading. The other
  // message needs a loaded list without moods.
  const message = look.hasBalls ? moodList === '' && S.noMoodBallYet : S.yearBallDisabled
  return (
    <div className={styles.box} aria-busy={moodList === undefined}>
      {message || (moodList && <MoodBalls {...balls} outline={framedOutline} label={S.yearBall} />)}
    </div>
  )
}
