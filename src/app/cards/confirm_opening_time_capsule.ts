import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { S } from '#common/texts/s.ts'
import { isSealedTimeCapsule } from './is_sealed_time_capsule.ts'

/** Opens an entry. For a time capsule whose day hasn't come, it first asks whether the tap was a mistake. */
export async function confirmOpeningTimeCapsule(diary: Diary, open: () => unknown): Promise<void> {
  const wasMistake = isSealedTimeCapsule(diary)
    ? await NavigationHelper.showWarn({
        title: S.warmTipKindTitle,
        content: S.timeCapsuleOpenHint,
        confirm: S.pressedByMistake,
        cancel: S.view,
      })
    : false
  if (wasMistake === false) await open()
}
