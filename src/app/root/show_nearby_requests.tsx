import { core } from '#app/bridge/core.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { LocalSendSyncingPage } from '#app/pages/sync/nearby/local_send_syncing_page.tsx'
import { PairingRequestDialog } from '#app/pages/sync/nearby/pairing_request_dialog.tsx'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { localNetworkStatusProvider } from '#app/state/nearby/local_network_status.ts'
import { errorText } from '#common/errors/error_text.ts'
import type { ReceivedPairingRequest } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'

/** Shows, over whatever page is open, what another device wants of this one, and that a diary is on its way. */
export function showNearbyRequests(container: ProviderContainer): () => void {
  let uncover: (() => void) | undefined
  const cover = (isOnItsWay: boolean) => {
    if (isOnItsWay && !uncover) {
      void withLoading('', (say) => {
        say({ text: '', view: <LocalSendSyncingPage /> })
        return new Promise<void>((resolve) => {
          uncover = resolve
        })
      })
    } else if (!isOnItsWay) {
      uncover?.()
      uncover = undefined
    }
  }

  /** Whoever closes a question without an answer is not asked again. */
  const shown = new Set<string>()
  let isAsking = false
  const ask = async () => {
    if (isAsking) return
    const { requests } = container.read(localNetworkStatusProvider)
    const request = requests.find(({ requestId }) => !shown.has(requestId))
    if (!request) return
    shown.add(request.requestId)
    isAsking = true
    await answer(request)
    isAsking = false
    void ask()
  }
  const stop = container.listen(
    localNetworkStatusProvider,
    ({ transfer }) => {
      cover(transfer !== null)
      void ask()
    },
    { immediate: true },
  )
  void closeLeftDoor().catch(() => {})
  return () => {
    stop()
    cover(false)
  }
}

/** A page that begins has nothing open: the one before it was reloaded, or closed, while others could find this device. */
async function closeLeftDoor(): Promise<void> {
  const { server, transfer } = await core.nearby.status()
  if (server.isHttpRunning && !transfer) await core.nearby.stopServer()
}

async function answer(request: ReceivedPairingRequest): Promise<void> {
  const approve = await NavigationHelper.showCenterDialog<boolean>(
    <PairingRequestDialog request={request} />,
    {
      pageName: 'PairingRequestDialog',
      isDismissible: false,
    },
  )
  if (approve === null) return
  const words = await core.nearby.handlePairing(request.requestId, approve).catch((error) => {
    return S.pairingRequestFailedWithError(errorText(error))
  })
  ToastHelper.showToast(words)
}
