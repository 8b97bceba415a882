import { connectionState } from '#app/bridge/connection.ts'
import { core, onCore } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { closedLocalNetwork, type LocalNetworkStatus } from '#common/records/nearby/local_network_status.ts'

/** The devices nearby, and what goes on between them and this one. */
class LocalNetworkState extends Notifier<LocalNetworkStatus> {
  build(): LocalNetworkStatus {
    const adopt = (status: LocalNetworkStatus) => {
      this.state = status
    }
    this.ref.onDispose(onCore('nearbyChanged', adopt))
    // A page that has just opened doesn't know yet what another one has begun, and a core that was away has forgotten it.
    this.ref.onDispose(
      connectionState.subscribe((connection) => {
        if (connection === 'open') void core.nearby.status().then(adopt, () => {})
      }),
    )
    return closedLocalNetwork
  }
}

export const localNetworkStatusProvider = notifierProvider(
  'localNetworkStatusProvider',
  () => new LocalNetworkState(),
)
