/*
 * Shows the state of the search for devices and lets the user search again or ask for pairing.
 * Requests go to the core, but their results aren't read here: the list and the scanning flag
 * arrive through the watched provider. The view therefore changes when that state does, not when a
 * call returns.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { DevicesIcon } from '@phosphor-icons/react/Devices'
import { useId } from 'react'
import { core } from '#app/bridge/core.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SpinnerIcon } from '#app/widgets/icons/spinner_icon.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './find_and_pair_devices/local_send_sync_page.module.css'

/**
 * Used by both buttons that search again. A failed call is dropped silently, so the user sees no
 * message and the promise leaves no unhandled rejection.
 */
const searchDevices = () => void core.nearby.searchDevices().catch(() => {})

/** Lists the devices found in the local network. A tap on a device starts pairing with it. */
export function DeviceDiscoveryWidget() {
  const { isScanning, discoveredDevices } = useWatch(nearbyDevicesProvider, ({ discovery }) => discovery)
  // A generated id ties the section to its heading without clashing with other ids on the page.
  const titleId = useId()
  // During a scan the spinner replaces the button, so a second search can't be started from the
  // header. Devices found so far are already listed, because the list depends on its length alone.
  // The ip is both the React key and the argument for pairing, so it must be unique; the port is
  // only displayed.
  return (
    <section aria-labelledby={titleId}>
      <div className={styles.header}>
        <h2 id={titleId}>{S.discoverDevicesHeader}</h2>
        {isScanning ? (
          <span className={styles.searching}>
            <SpinnerIcon />
          </span>
        ) : (
          <IconButton label={S.searchAgainAction} onTap={searchDevices}>
            <ArrowsClockwiseIcon size={20} />
          </IconButton>
        )}
      </div>
      {discoveredDevices.length > 0 ? (
        <AppSection>
          {discoveredDevices.map(({ name, ip, port }) => (
            <AppListTile
              key={ip}
              title={name}
              subtitle={`${ip}:${port}`}
              valueText={S.tapToPairHint}
              valueColor="var(--accent)"
              onTap={() => void core.nearby.requestDevicePairing(ip).catch(() => {})}
            />
          ))}
        </AppSection>
      ) : (
        <NoDevices isScanning={isScanning} />
      )}
    </section>
  )
}

function NoDevices({ isScanning }: { readonly isScanning: boolean }) {
  // While scanning, the texts ask for patience and the large icon and button are left out. They
  // appear once the scan has ended with an empty list.
  return (
    <div className={styles.noDevices} data-scanning={isScanning}>
      {!isScanning && <DevicesIcon size={48} weight="light" />}
      <p>{isScanning ? S.searchingLanDevices : S.noDevicesFoundMessage}</p>
      <p className={styles.hint}>
        {isScanning ? S.ensureTargetServiceOnNetwork : S.lanSyncTroubleshootBullets}
      </p>
      {!isScanning && <AppButton text={S.searchAgainAction} onTap={searchDevices} />}
    </div>
  )
}
