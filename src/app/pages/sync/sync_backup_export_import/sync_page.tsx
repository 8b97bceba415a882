/*
 * Lays out a static menu: each row opens another page through `NavigationHelper`, and nothing here
 * reads or changes sync data. The note at the top comes before the rows and points to the question
 * mark, which is the help button in the app bar. Below it, the rows are grouped into cloud and
 * WebDAV sync, local backup, export and import, and an experimental section.
 */
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ReadBeforeSyncRow } from '#app/pages/sync/read_before_sync_row.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Page that leads to sync, backup, export and import. */
export function SyncPage() {
  // The navigation methods are handed over as bare references, so a row doesn't call them with
  // `NavigationHelper` as `this`. A method that starts to rely on `this` would need an arrow
  // function here.
  return (
    <PageScaffold
      appBar={
        <VomoAppBar title={S.dataManagement} actions={<PageHelpButton name="syncHelp" label={S.help} />} />
      }
    >
      <AppSection>
        <ReadBeforeSyncRow notes={[S.dataManagerMustReadBody, S.moreInfoTapQuestionMark]} />
      </AppSection>
      <AppSection header={S.crossDeviceSync}>
        <AppListTile title={S.aliYunDriveSyncTitle} onTap={NavigationHelper.goAliDriverSync} />
        <AppListTile title={S.baiduNetdiskSyncTitle} onTap={NavigationHelper.goBaiduDriverSync} />
        <AppListTile title={S.webDavSync} onTap={NavigationHelper.goWebDAVSync} />
      </AppSection>
      <AppSection header={S.backupSectionHeader}>
        <AppListTile title={S.localBackup} onTap={NavigationHelper.goLocalSync} />
      </AppSection>
      <AppSection header={S.exportAndImportHeader}>
        <AppListTile
          title={S.export}
          subtitle={S.importMarkdownRememberNotes45}
          onTap={NavigationHelper.goExport}
        />
        <AppListTile title={S.exportPdfTitle} onTap={NavigationHelper.goExportHtml} />
        <AppListTile title={S.importFromThirdPartyMarkdown} onTap={NavigationHelper.goImport} />
      </AppSection>
      <AppSection header={S.experimentalSection}>
        <AppListTile title={S.quickDeviceSwitch} onTap={NavigationHelper.goLocalSendSync} />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
