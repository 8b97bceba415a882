import type { ServiceLocator } from '#core/service_locator.ts'
import { LocalNetworkManager } from './local_network_manager.ts'
import type { NearbyApi } from './nearby_api.ts'

export function createNearbyApi(locator: ServiceLocator): NearbyApi {
  const manager = () => locator.get(LocalNetworkManager)
  return {
    status: () => manager().status,
    startServer: () => manager().startServer(),
    stopServer: () => manager().stopServer(),
    searchDevices: () => manager().searchDevices(),
    requestDevicePairing: (ip) => void manager().requestDevicePairing(ip),
    confirmPairing: (digits) => manager().confirmPairing(digits),
    clearPairing: () => manager().clearPairing(),
    handlePairing: (requestId, approve) => manager().handlePairing(requestId, approve),
    startLocalNetworkSync: (type) => manager().pairedDeviceSync.start(type),
  }
}
