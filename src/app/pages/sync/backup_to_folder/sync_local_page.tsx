/*
 * Shows and changes the settings for the local backup, and starts one by hand. The rows read the
 * watched settings, while changes go through the notifier of the same provider, so no copy is kept
 * here. Progress and the latest log text come from two other providers.
 */
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { FileHelper } from '#app/device/save_media_files.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { HowSyncWorksRow } from '#app/pages/sync/services/how_sync_works_row.tsx'
import { RestoreSnapshotSection } from '#app/pages/sync/services/restore_snapshot_section.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { startConfiguredSync } from '#app/state/sync/start_sync.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'
import { SpinnerIcon } from '#app/widgets/icons/spinner_icon.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'

/** Page with settings for the backup into a folder on this device. */
export function SyncLocalPage() {
  const preference = useWatch(syncConfigProvider)
  const config = useNotifier(syncConfigProvider)
  // Only the status is read, not which kind of sync is running.
  const isSyncing = useWatch(syncStateProvider, ({ status }) => status === 'syncing')
  // Without new lines this is empty, so an older message isn't shown beside the time of the last
  // backup.
  const newestLog = useWatch(jobLogProvider('sync'), ({ newest, hasNewLines }) =>
    hasNewLines ? newest.trim() : '',
  )
  const pickFolder = async () => {
    const folder = await FileHelper.pickDirectory()
    // If the picker returns no folder, the earlier one stays in the settings.
    if (folder) config.chooseFolder(folder)
  }
  // While a sync runs, the spinner takes the place of the last backup's time. Only the first line
  // of the log text fits into that row; the row for the log leads to the rest. The row for a
  // manual backup names the local target explicitly and doesn't depend on the switch for automatic
  // backup.
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.localBackup}
          actions={<PageHelpButton name="localBackupHelp" label={S.help} />}
        />
      }
    >
      <AppSection>
        <HowSyncWorksRow />
      </AppSection>
      <AppSection header={S.localBackupPhotoNoticeStandard}>
        <AppListTile
          title={S.localBackupFolderTitle}
          subtitle={preference.localSyncDir}
          onTap={() => void pickFolder()}
        />
      </AppSection>
      <AppSection>
        <AppSwitchListTile
          title={S.autoBackupTitle}
          value={preference.localSync}
          onChanged={(value) => config.change('localSync', value)}
        />
        <AppListTile
          title={S.lastBackupTimeTitle}
          subtitle={newestLog.split('\n')[0]}
          valueText={isSyncing ? undefined : SyncPreference.localSyncTimeStr(preference)}
          trailing={isSyncing && <SpinnerIcon />}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.viewLogTitle} onTap={() => NavigationHelper.goJobLog('sync')} />
      </AppSection>
      <AppSection>
        <AppListTile title={S.manualBackupTitle} onTap={() => void startConfiguredSync('sync', 'local')} />
      </AppSection>
      <RestoreSnapshotSection type="local" />
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
