import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { thatDayReminderProvider } from '#app/state/home/that_day_reminder.ts'
import { S } from '#common/texts/s.ts'
import styles from './on_this_day_total_line.module.css'

/**
 * One line on the home page that says how many entries and pictures there are from today's date in earlier years. A tap shows
 * them.
 */
export function ThisDayThatYearView() {
  const info = useWatch(thatDayReminderProvider)
  const home = useNotifier(homePageStateProvider)
  if (!info) return null
  const open = () => {
    NavigationHelper.vibrate()
    home.setAsThisDayThatYear()
  }
  return (
    <button type="button" className={styles.line} onClick={open}>
      <span className={styles.counts}>
        {S.thatDay}:{' '}
        <span>
          <b>{info.diaryCount}</b> {S.diaryCount}
        </span>{' '}
        <span>
          <b>{info.imgCount}</b> {S.imageCount}
        </span>
      </span>
      <b>{S.view}</b>
    </button>
  )
}
