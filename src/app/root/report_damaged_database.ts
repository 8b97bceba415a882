/*
 * Tells the person what became of a damaged diary file, using a note kept in the settings. It
 * looks for the note at the start and again when that setting changes, in both cases once the home
 * page is on top. The note is removed only after the message has returned, so a page closed before
 * that finds it again next time.
 */
import { onCoreEvent } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { begunAnew, damagedFileKey } from '#common/settings/damaged_file.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Says what has become of a damaged or lost file of the diary, until the person has read it. */
export function reportDamagedDatabase(): () => void {
  const tell = async () => {
    const told = KVHelper.get(damagedFileKey)
    if (told === undefined) return
    // The note may be a single value or a list; wrapping and flattening makes a list of either.
    // `inWords` then reads it by position: file, time of the copy, lost days.
    await NavigationHelper.showGotWarn({ title: S.diaryRescued, content: inWords([told].flat().map(String)) })
    KVHelper.remove(damagedFileKey)
  }
  void whenHomeIsOnTop(tell)
  return onCoreEvent('settingChanged', ({ key }) => {
    if (key === damagedFileKey) void whenHomeIsOnTop(tell)
  })
}

function inWords([file = '', copied, ...days]: readonly string[]): string {
  if (!file && !copied) return S.diaryBegunAnew
  // This marker stands where the copy's time would be, so it must be caught before
  // `Number(copied)` reads that place as milliseconds.
  if (copied === begunAnew) return `${S.diaryNotRescued}\n\n${S.diaryFileKept(file)}`
  const found = copied
    ? [
        S.diaryRescuedByCopy(TimeHelper.formatFullTime(Number(copied) as Millis)),
        file && S.diaryFileKept(file),
      ]
    : [S.diaryRescuedDesc(file)]
  // Without lost days this is `false`, which the filter below drops along with an empty file name.
  const lost = days.length > 0 && S.diaryRescuedWithout(daysInWords(days.map(Number) as DayMs[]))
  return [lost, ...found].filter(Boolean).join('\n\n')
}

/** The days as a list, cut where there are more than anybody could read. */
function daysInWords(days: readonly DayMs[]): string {
  const shown = days.slice(0, 20).map(TimeHelper.formatShortDate).join(' · ')
  // Exactly 20 days appear without the ellipsis; of 25, the first 20 appear with it.
  return days.length > 20 ? `${shown} …` : shown
}
