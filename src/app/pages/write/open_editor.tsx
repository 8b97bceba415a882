import { mediaUrls } from '#app/bridge/media_urls.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { EditRequest } from '#app/navigation/pages.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { autofillLocation } from './autofill_location.ts'
import { DiaryEditPage } from './diary_edit_page.tsx'

/** Opens the editor for an entry, and resolves when the editor has closed. */
export async function openEditor({ diary, ...start }: EditRequest = {}): Promise<null> {
  // Releases the files that the user picked for an earlier entry. The core has its own copies by now.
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
