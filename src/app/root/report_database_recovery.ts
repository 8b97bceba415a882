import { onCoreEvent } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { damagedDatabaseKey, startedEmptyMark } from '#common/settings/damaged_database_notice.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/**
 * Tells the user what has happened to a damaged or lost database file. The message appears again at the next start until the
 * user has confirmed it.
 */
export function reportDatabaseRecovery(): () => void {
  const showReport = async () => {
    const report = KVHelper.get(damagedDatabaseKey)
    if (report === undefined) return
    await NavigationHelper.showGotWarn({
      title: S.diaryRescued,
      content: describeReport([report].flat().map(String)),
    })
    KVHelper.remove(damagedDatabaseKey)
  }
  void whenHomeIsOnTop(showReport)
  return onCoreEvent('settingChanged', ({ key }) => {
    if (key === damagedDatabaseKey) void whenHomeIsOnTop(showReport)
  })
}

function describeReport([file = '', copied, ...days]: readonly string[]): string {
  if (!file && !copied) return S.diaryBegunAnew
  if (copied === startedEmptyMark) return `${S.diaryNotRescued}\n\n${S.diaryFileKept(file)}`
  const found = copied
    ? [
        S.diaryRescuedByCopy(TimeHelper.formatFullTime(Number(copied) as Instant)),
        file && S.diaryFileKept(file),
      ]
    : [S.diaryRescuedDesc(file)]
  const lostDays = days.length > 0 && S.diaryRescuedWithout(formatDays(days.map(Number) as CalendarDay[]))
  return [lostDays, ...found].filter(Boolean).join('\n\n')
}

/** Returns the days as a text. After 20 days it ends with "…". */
function formatDays(days: readonly CalendarDay[]): string {
  const shown = days.slice(0, 20).map(TimeHelper.formatShortDate).join(' · ')
  return days.length > 20 ? `${shown} …` : shown
}
