import { onCore } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { S } from '#common/texts/s.ts'

/** Says that the diary's file was damaged, and where it is kept, until the person has read it. */
export function tellOfDamage(): () => void {
  const tell = async () => {
    const file = KVHelper.get(damagedFile)
    if (!file) return
    await NavigationHelper.showGotWarn({ title: S.diaryRescued, content: S.diaryRescuedDesc(String(file)) })
    KVHelper.remove(damagedFile)
  }
  void tell()
  return onCore('settingChanged', ({ key }) => {
    if (key === damagedFile) void tell()
  })
}
