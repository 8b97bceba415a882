import { computed } from '@preact/signals-core'
import { connectionState } from '#app/bridge/connection.ts'
import { core, onCoreEvent } from '#app/bridge/core.ts'
import { isLocked } from '#app/bridge/lock.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { closedLocalNetwork, type LocalNetworkStatus } from '#common/records/nearby/local_network_status.ts'

/** Whether it answers and tells news. */
export const isCoreThere = computed(() => connectionState.value === 'open' && !isLocked.value)

/** The devices nearby, and what goes on between them and this one. */
class LocalNetworkState extends Notifier<LocalNetworkStatus> {
  build(): LocalNetworkStatus {
    const adopt = (status: LocalNetworkStatus) => {
      this.state = status
    }
    this.ref.onDispose(onCoreEvent('nearbyChanged', adopt))
    // A page that has just opened doesn't know yet what another one has begun, a locked one hears nothing, and a core that was
    // away has forgotten it.
    this.ref.onDispose(
      isCoreThere.subscribe((isThere) => {
        if (isThere) void core.nearby.status().then(adopt, () => {})
      }),
    )
    return closedLocalNetwork
  }
}

export const localNetworkStatusProvider = notifierProvider(
  'localNetworkStatusProvider',
  () => new LocalNetworkState(),
)
