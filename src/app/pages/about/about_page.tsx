/*
 * Renders a static list of rows in three sections, where a tap opens a help document, a web
 * address or another page of the app. It keeps no state of its own: the version comes from the
 * device facts and the address for future plans from the publisher details, both read on every
 * render.
 */
import { AppHelper } from '#app/bridge/device_facts.ts'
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

/** Page with the app's version, documents such as the privacy policy, and tools for solving problems. */
export function AboutPage() {
  // With versionName 2.1 and verCode 30 the version row reads v2.1-30. An empty versionName ends
  // the && early, so the subtitle stays empty instead of showing a lone v and code.
  const { versionName, verCode } = AppHelper.facts
  // An empty text here removes the whole row, so the tap handler never gets an empty address to
  // open.
  const { futurePlans } = publisherDetails
  return (
    <PageScaffold appBar={<VomoAppBar title={S.about} />}>
      <AppSection>
        <AppListTile title={S.softwareIntroduce} onTap={() => openHelpDocument('introduction')} />
        <AppListTile title={S.usageGuide} onTap={() => openHelpDocument('usageGuide')} />
        {futurePlans !== '' && <AppListTile title={S.futurePlans} onTap={() => openInBrowser(futurePlans)} />}
      </AppSection>
      <AppSection>
        <AppListTile title={S.privacy} onTap={() => openHelpDocument('privacyPolicy')} />
        {/* The version is empty until the user has agreed to the privacy policy. */}
        <AppListTile
          title={S.version}
          subtitle={versionName && `v${versionName}-${verCode}`}
          onTap={NavigationHelper.goUpdateLog}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.versionTool} onTap={NavigationHelper.goVersionTool} />
        <AppListTile title={S.errorLog} onTap={NavigationHelper.goErrorPage} />
        <AppListTile title={S.diagnosticInformation} onTap={NavigationHelper.goAppBasicInfoPage} />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
