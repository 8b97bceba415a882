import { InfoIcon } from '@phosphor-icons/react/Info'
import { useEffect } from 'react'
import { isCoreAvailable } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DeviceDiscoveryWidget } from '#app/pages/sync/nearby/device_discovery_widget.tsx'
import { PairingStatusWidget } from '#app/pages/sync/nearby/pairing_status_widget.tsx'
import { ServerStatusWidget } from '#app/pages/sync/nearby/server_status_widget.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './local_send_sync_page.module.css'

/**
 * Interval in ms at which the page tells the core that it is still open. Otherwise the core soon stops the server that other
 * devices connect to.
 */
const keepAliveInterval = 30_000

/** Page on which the user finds another device in the same network and pairs with it, to transfer the diary. */
export function LocalSendSyncPage() {
  useServer()
  const log = useWatch(jobLogProvider('sync'), ({ newest }) => newest.trim())
  const hasRequestedPairing = useWatch(nearbyDevicesProvider, ({ pairing }) => {
    return pairing.step === 'succeeded' && pairing.targetDeviceName !== null
  })
  return (
    <PageScaffold appBar={<VomoAppBar title={S.quickDeviceSwitchExperimental} />}>
      <p className={styles.banner}>
        <InfoIcon size={22} />
        {S.serverAutoStoppedOnExitHint}
      </p>
      <ServerStatusWidget />
      <AppSection>
        <AppListTile title={S.syncLogTitle} subtitle={log} onTap={() => NavigationHelper.goJobLog('sync')} />
      </AppSection>
      <PairingStatusWidget />
      {!hasRequestedPairing && <DeviceDiscoveryWidget />}
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

function startServer(): void {
  if (isCoreAvailable.value) void core.nearby.startServer().catch(() => {})
}

/** Makes this device visible to other devices while the page is open, and again after the core has restarted. */
function useServer(): void {
  useEffect(() => {
    const stop = isCoreAvailable.subscribe(startServer)
    const keepAliveTimer = setInterval(startServer, keepAliveInterval)
    return () => {
      stop()
      clearInterval(keepAliveTimer)
      void core.nearby.stopServer().catch(() => {})
    }
  }, [])
  // Tells the core about a new device name, so that other devices see it at once.
  const deviceName = useWatch(syncConfigProvider, (config) => config.deviceName)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the core reads the new name from the settings
  useEffect(startServer, [deviceName])
}
