/*
 * Renders the sync settings and actions for whichever cloud service `type` names. One shared
 * config holds the settings of the services side by side, and a prefix per service picks the right
 * fields. Values are read through the watched config and written through its notifier, so a change
 * comes back as a new render. The manual actions, the health check and the snapshot restore
 * receive the same `type`, so they act on the service whose settings are on the page.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DeviceNameRow } from '#app/pages/sync/device_name_row.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { checkSyncConfigHealth, startConfiguredSync } from '#app/state/sync/start_sync.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { AppRangePicker } from '#app/widgets/wheel/pick_one_number/app_range_picker.tsx'
import { VomoSync } from '#common/records/sync/sync_interval_choices.ts'
import { type CloudService, syncPreferencePrefixes } from '#common/records/sync/sync_service.ts'
import { S } from '#common/texts/s.ts'
import { HowSyncWorksRow } from './how_sync_works_row.tsx'
import { RestoreSnapshotSection } from './restore_snapshot_section.tsx'

/** Sync settings that are the same for all cloud drives and servers. */
export function SyncCommonItemsView({ type }: { readonly type: CloudService }) {
  const preference = useWatch(syncConfigProvider)
  const config = useNotifier(syncConfigProvider)
  // Gives undefined unless the log has new lines, so an old line doesn't appear as the subtitle.
  const newestLog = useWatch(jobLogProvider('sync'), ({ newest, hasNewLines }) =>
    hasNewLines ? newest : undefined,
  )
  // The prefix must match the field names in the config exactly. A prefix of `x`, for example,
  // leads to `xSync`, `xSyncWifiOnly`, `xSyncInterval` and `xFilterSelfDevice`.
  const prefix = syncPreferencePrefixes[type]
  // `as const` keeps the exact names as types. Without it both would be plain strings, and the
  // compiler couldn't check them as keys of the config.
  const [interval, filter] = [`${prefix}SyncInterval`, `${prefix}FilterSelfDevice`] as const
  const pickInterval = async () => {
    const chosen = await pickSyncInterval(preference[interval])
    // Null means that the picker was closed without a choice, so the old interval stays. The
    // comparison is with null and not a truthiness test, so an interval of 0 would still be saved.
    if (chosen !== null) config.change(interval, chosen)
  }
  return (
    <>
      <AppSection>
        <AppListTile title={S.checkSyncConfigItem} onTap={() => void checkSyncConfigHealth(type)} />
        <HowSyncWorksRow />
      </AppSection>
      <AppSection>
        <DeviceNameRow title={S.thisDevice} />
        <AppSwitchListTile
          title={S.filterThisDevice}
          subtitle={S.filterThisDeviceFirstCloudDownloadHint}
          value={preference[filter]}
          onChanged={(value) => config.change(filter, value)}
        />
        <AppSwitchListTile
          title={S.autoSync}
          value={preference[`${prefix}Sync`]}
          onChanged={(value) => config.change(`${prefix}Sync`, value)}
        />
        <AppSwitchListTile
          title={S.automaticSyncOverWiFiOnly}
          subtitle={S.automaticSyncNeedManyDataFlowDesc}
          value={preference[`${prefix}SyncWifiOnly`]}
          onChanged={(value) => config.change(`${prefix}SyncWifiOnly`, value)}
        />
        <AppListTile
          title={S.autoSyncIntervalTitle}
          subtitle={S.autoSyncIntervalForegroundOnlyHint}
          valueText={VomoSync.intervalName().get(preference[interval]) ?? ''}
          onTap={() => void pickInterval()}
        />
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.syncLogTitle}
          subtitle={newestLog?.trim()}
          onTap={() => NavigationHelper.goJobLog('sync')}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.syncNow} onTap={() => void startConfiguredSync('sync', type)} />
        <AppListTile title={S.manualUpload} onTap={() => void startConfiguredSync('upload', type)} />
        <AppListTile title={S.manualDownload} onTap={() => void startConfiguredSync('download', type)} />
      </AppSection>
      <RestoreSnapshotSection type={type} />
    </>
  )
}

/**
 * Resolves to the chosen interval, or to null without a choice. The choices and their names come
 * from `VomoSync`, the same source that the settings row uses, so both show the same words. An
 * interval without a name there appears as empty text.
 */
const pickSyncInterval = (current: number) =>
  NavigationHelper.showBottomDialog<number>(
    <AppRangePicker
      label={S.autoSyncIntervalTitle}
      values={VomoSync.intervals}
      value={current}
      textOf={(interval) => VomoSync.intervalName().get(interval) ?? ''}
    />,
    { surfaceColor: true },
  )
