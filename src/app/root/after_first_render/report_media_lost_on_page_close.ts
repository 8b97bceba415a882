import { WorkForNextPage } from '#app/bridge/work_for_next_page.ts'
import { lostMediaReportKind } from '#app/device/pending_media.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/**
 * Tells the user that photos or other files are lost, because the page was closed after they were picked and before they were
 * uploaded. Appears again at the next start until the user has confirmed it.
 */
export function reportMediaLostOnPageClose(): Promise<void> {
  let notice: Promise<boolean> | undefined
  return WorkForNextPage.resumeWork(lostMediaReportKind, () => {
    notice ??= whenHomeIsOnTop(showNotice).finally(() => {
      notice = undefined
    })
    return notice
  })
}

async function showNotice(): Promise<boolean> {
  await NavigationHelper.showGotWarn({ content: S.choiceLost })
  return true
}
