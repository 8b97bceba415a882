import { PageHandover } from '#app/bridge/page_handover.ts'
import { pendingMediaKey } from '#app/device/pending_media.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** A page was closed over photos that somebody had only just chosen. It is said until they have read it, once for all. */
export function reportLostUploads(): Promise<void> {
  let telling: Promise<boolean> | undefined
  return PageHandover.whenLeft(pendingMediaKey, () => {
    telling ??= whenHomeIsOnTop(tell).finally(() => {
      telling = undefined
    })
    return telling
  })
}

async function tell(): Promise<boolean> {
  await NavigationHelper.showGotWarn({ content: S.choiceLost })
  return true
}
