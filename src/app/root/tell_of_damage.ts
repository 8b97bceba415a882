import { onCore } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { untilFirstPage } from '#app/layers/until_first_page.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Says that the diary's file was damaged, and where it is kept, until the person has read it. */
export function tellOfDamage(): () => void {
  const tell = async () => {
    await untilFirstPage()
    const [file, ...days] = [KVHelper.get(damagedFile) ?? []].flat().map(String)
    if (!file) return
    const lost =
      days.length > 0 ? `${S.diaryRescuedWithout(daysInWords(days.map(Number) as DayMs[]))}\n\n` : ''
    await NavigationHelper.showGotWarn({ title: S.diaryRescued, content: lost + S.diaryRescuedDesc(file) })
    KVHelper.remove(damagedFile)
  }
  void tell()
  return onCore('settingChanged', ({ key }) => {
    if (key === damagedFile) void tell()
  })
}

/** There may be more than anybody could read. */
function daysInWords(days: readonly DayMs[]): string {
  const shown = days.slice(0, 20).map(TimeHelper.formatShortDate).join(' · ')
  return days.length > 20 ? `${shown} …` : shown
}
