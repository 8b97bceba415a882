import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { S } from '#common/texts/s.ts'
import { isSealed } from './is_sealed.ts'

/** Opens an entry. Whoever opens a time capsule before its day may have touched it by mistake, and is asked. */
export async function confirmOpenCapsule(diary: Diary, open: () => unknown): Promise<void> {
  const mayWait = isSealed(diary)
    ? await NavigationHelper.showWarn({
        title: S.warmTipKindTitle,
        content: S.timeCapsuleOpenHint,
        confirm: S.pressedByMistake,
        cancel: S.view,
      })
    : false
  if (mayWait === false) await open()
}
