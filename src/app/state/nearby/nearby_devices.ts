import { isCoreAvailable } from '#app/bridge/connection.ts'
import { core, onCoreEvent } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { type LocalNetworkStatus, stoppedLocalNetwork } from '#common/records/nearby/local_network_status.ts'

/** Nearby devices, and the state of pairing and transfers between them and this device. */
class LocalNetworkState extends Notifier<LocalNetworkStatus> {
  build(): LocalNetworkStatus {
    const update = (status: LocalNetworkStatus) => {
      this.state = status
    }
    this.ref.onDispose(onCoreEvent('nearbyChanged', update))
    // The status must be loaded again after each connection and after each unlocking: a new page doesn't know what an earlier
    // one has started, a locked page gets no events, and a new core process starts with an empty status.
    this.ref.onDispose(
      isCoreAvailable.subscribe((isAvailable) => {
        if (isAvailable) void core.nearby.status().then(update, () => {})
      }),
    )
    return stoppedLocalNetwork
  }
}

export const nearbyDevicesProvider = notifierProvider('nearbyDevicesProvider', () => new LocalNetworkState())
