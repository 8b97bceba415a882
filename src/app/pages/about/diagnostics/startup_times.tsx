import { startupTimes } from '#app/bridge/startup_times.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/about/about.module.css'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Ratings of the app's start time. `below` is the limit of a rating in ms. */
const ratings = [
  { name: 'good', words: 'startGood', below: 800 },
  { name: 'fair', words: 'startFair', below: 1200 },
  { name: 'slow', words: 'startSlow', below: Number.POSITIVE_INFINITY },
] as const

/** Shows how long the app took to open, in total and for each step. */
export function StartupTimes() {
  const steps = Object.entries(startupTimes.steps()).sort(([, a], [, b]) => a - b)
  const total = startupTimes.steps().first_frame_rendered ?? 0
  const rating = ratings.find(({ below }) => total < below)
  const showSteps = () =>
    void NavigationHelper.showGotWarn({
      title: S.startStepsTitle,
      content: steps.map(([name, time]) => `${name.replaceAll('_', '_\u200b')}: ${time}ms`).join('\n'),
      confirm: S.close,
    })
  return (
    <AppSection header={S.startTimes}>
      <AppListTile
        title={S.startTimesTotal}
        valueText={`${total}ms`}
        trailing={
          <span className={styles.rating} data-mark={rating?.name}>
            {rating && S[rating.words]}
          </span>
        }
      />
      <AppListTile title={S.startSteps(steps.length)} onTap={showSteps} />
    </AppSection>
  )
}
