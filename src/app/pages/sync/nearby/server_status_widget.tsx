/*
 * Renders the state of this device's local server from the `server` part of the nearby devices
 * status. `stateOf` reduces the flags and the problem text to one label and one icon, and the
 * widget adds rows that fit the state. The address appears only while the server is running, and
 * the details of the two services only while it is partly up.
 */
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { InfoIcon } from '@phosphor-icons/react/Info'
import { WarningCircleIcon } from '@phosphor-icons/react/WarningCircle'
import { DeviceNameRow } from '#app/pages/sync/device_name_row.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { SpinnerIcon } from '#app/widgets/icons/spinner_icon.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { ServerStatus } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import styles from './find_and_pair_devices/local_send_sync_page.module.css'

/** Shows this device's name and address, and whether other devices can reach it. */
export function ServerStatusWidget() {
  const server = useWatch(nearbyDevicesProvider, (status) => status.server)
  const { isRunning, isUdpRunning, isHttpRunning, ip, problem } = server
  const { text, icon } = stateOf(server)
  return (
    <AppSection>
      <DeviceNameRow title={S.thisDeviceNameTitle} defaultName={server.name} />
      <AppListTile
        title={S.serverStatusTitle}
        subtitle={problem ?? undefined}
        valueText={text}
        trailing={icon}
      />
      {!isRunning && (isUdpRunning || isHttpRunning) && (
        <AppListTile
          title={S.serviceDetailedStatus}
          subtitle={S.serviceParts(isUdpRunning ? '✅' : '❌', isHttpRunning ? '✅' : '❌')}
          valueText={S.diagnosticInformation}
          trailing={<InfoIcon size={20} />}
        />
      )}
      {isRunning && (
        <AppListTile title={S.localIpAddressTitle} valueText={ip ?? S.checkNetwork} trailing={false} />
      )}
    </AppSection>
  )
}

/**
 * The checks go from best to worst, and the first match wins. With UDP up, HTTP down and
 * `isRunning` false, the result is the partial text with a warning icon, and the widget adds the
 * row with ✅ and ❌.
 */
function stateOf({ isRunning, isUdpRunning, isHttpRunning, problem }: ServerStatus) {
  if (isRunning) {
    const icon = <CheckCircleIcon size={20} weight="fill" className={styles.running} />
    return { text: S.serverStatusRunning, icon }
  }
  const warning = <WarningCircleIcon size={20} weight="fill" className={styles.partial} />
  if (isUdpRunning || isHttpRunning) return { text: S.serverStatusPartial, icon: warning }
  // With neither service up, a null problem counts as still starting. Otherwise the text stays
  // empty, because the row already shows the problem as its subtitle.
  return problem === null
    ? { text: S.serverStatusStarting, icon: <SpinnerIcon /> }
    : { text: '', icon: warning }
}
