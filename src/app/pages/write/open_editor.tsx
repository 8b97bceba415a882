import { mediaUrls } from '#app/bridge/media_urls.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { EditRequest } from '#app/navigation/pages.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { autofillLocation } from './autofill_location.ts'
import { DiaryEditPage } from './diary_edit_page.tsx'

/** Opens the editor, and resolves when its page has closed. */
export async function openEditor({ diary, ...start }: EditRequest = {}): Promise<null> {
  // Files that were picked for an earlier entry have been copied by now.
  mediaUrls.releasePicked()
  const info = AppGlobalRef.ref.notifier(diaryEditInfoProvider)
  if (!diary) {
    info.create(start)
    void autofillLocation()
  } else if (!(await info.open(diary))) return null
  await NavigationHelper.navPage(<DiaryEditPage />, { pageName: '/editContent' })
  info.end()
  return null
}
