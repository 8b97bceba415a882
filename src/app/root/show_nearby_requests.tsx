import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PairingRequestDialog } from '#app/pages/sync/nearby/pairing_request_dialog.tsx'
import { LocalSendSyncingPage } from '#app/pages/sync/nearby/transfer_progress/local_send_syncing_page.tsx'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { ReceivedPairingRequest } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'

/**
 * Shows requests from nearby devices that want to connect, on top of any page. Covers the page while a diary is being
 * transferred.
 */
export function showNearbyRequests(container: ProviderContainer): () => void {
  let hideCover: (() => void) | undefined
  const updateCover = (isTransferring: boolean) => {
    if (isTransferring && !hideCover) {
      void withLoadingCover('', (say) => {
        say({ text: '', view: <LocalSendSyncingPage /> })
        return new Promise<void>((resolve) => {
          hideCover = resolve
        })
      })
    } else if (!isTransferring) {
      hideCover?.()
      hideCover = undefined
    }
  }

  /**
   * Ids of requests from nearby devices that were already shown. If the user closes one without an answer, it doesn't appear
   * again.
   */
  const shown = new Set<string>()
  let isShowing = false
  const showNextRequest = async () => {
    if (isShowing) return
    const { requests } = container.read(nearbyDevicesProvider)
    const request = requests.find(({ requestId }) => !shown.has(requestId))
    if (!request) return
    shown.add(request.requestId)
    isShowing = true
    await showRequest(request)
    isShowing = false
    void showNextRequest()
  }
  const stop = container.listen(
    nearbyDevicesProvider,
    ({ transfer }) => {
      updateCover(transfer !== null)
      void showNextRequest()
    },
    { immediate: true },
  )
  void stopLeftoverServer().catch(() => {})
  return () => {
    stop()
    updateCover(false)
  }
}

/**
 * Stops the server for nearby devices if an earlier page has started it, and was reloaded or closed before it could stop the
 * server. This page has just started, so it can't have started the server itself.
 */
async function stopLeftoverServer(): Promise<void> {
  const { server, transfer } = await core.nearby.status()
  if (server.isHttpRunning && !transfer) await core.nearby.stopServer()
}

async function showRequest(request: ReceivedPairingRequest): Promise<void> {
  const approve = await NavigationHelper.showCenterDialog<boolean>(
    <PairingRequestDialog request={request} />,
    {
      pageName: 'PairingRequestDialog',
      isDismissible: false,
    },
  )
  if (approve === null) return
  const message = await core.nearby.handlePairing(request.requestId, approve).catch((error) => {
    return S.pairingRequestFailedWithError(localizedErrorText(error))
  })
  ToastHelper.showToast(message)
}
