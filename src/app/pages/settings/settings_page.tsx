/*
 * Lists the entry points of the settings: pages inside the app, help, contact links and legal
 * information. Rows for pages inside the app go through NavigationHelper, while web addresses open
 * through openInBrowser. The page holds no state; which optional rows appear depends only on
 * publisherDetails.
 */
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { openInBrowser } from '#app/device/external_link.ts'
import { openHelpDocument } from '#app/device/open_help_document.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import styles from './settings_page.module.css'

/** Main page of the settings. Contact links are only shown if the build defines them. */
export function SettingsPage() {
  // An empty string means that the detail isn't set, and the matching element is left out. For
  // otherAppPage that is the whole section with its header, so no empty section remains.
  const { reviewPage, feedbackMail, xiaohongshuPage, otherAppPage, filingPage } = publisherDetails
  return (
    <PageScaffold appBar={<VomoAppBar title={S.settings} />}>
      <AppSection>
        <AppListTile title={S.ui} onTap={() => NavigationHelper.goUISettings()} />
        <AppListTile title={S.dataManagement} onTap={NavigationHelper.goSyncPage} />
        <AppListTile title={S.recycleBin} onTap={NavigationHelper.goTrashPage} />
      </AppSection>
      <AppSection>
        <AppListTile title={S.qA} onTap={() => openHelpDocument('questions')} />
        {reviewPage !== '' && <AppListTile title={S.review} onTap={NavigationHelper.goReview} />}
        {feedbackMail !== '' && (
          <AppListTile title={S.feedback} subtitle={feedbackMail} onTap={() => sendFeedback(feedbackMail)} />
        )}
        {xiaohongshuPage !== '' && (
          <AppListTile
            title={S.xiaohongshu}
            subtitle={S.xiaohongshuAccount}
            onTap={() => openInBrowser(xiaohongshuPage)}
          />
        )}
        <AppListTile
          title={S.onboardingDebug}
          subtitle={S.onboardingDebugDesc}
          onTap={NavigationHelper.goOnboarding}
        />
        <AppListTile title={S.about} onTap={NavigationHelper.goAbout} />
      </AppSection>
      {otherAppPage !== '' && (
        <AppSection header={S.otherApps}>
          <AppListTile
            title={S.pellvanBookletName}
            subtitle={S.pellvanBookletPromo}
            onTap={() => openInBrowser(otherAppPage)}
          />
        </AppSection>
      )}
      {filingPage !== '' && (
        <button type="button" className={styles.filing} onClick={() => openInBrowser(filingPage)}>
          {S.filingNumber}
        </button>
      )}
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/** Opens the mail app and copies the address too, because not every device has a mail app. */
function sendFeedback(address: string): void {
  // The app name is encoded because some characters have a meaning in a mailto address. In a name
  // such as "A & B", a bare & would end the subject early; encoded it becomes A%20%26%20B.
  openInBrowser(`mailto:${address}?subject=${encodeURIComponent(S.appName)}`)
  // Runs whether or not a mail app has opened, since nothing here checks that. The result isn't
  // awaited, so the tap doesn't wait for the clipboard.
  void ClipboardHelper.copy(address)
}
