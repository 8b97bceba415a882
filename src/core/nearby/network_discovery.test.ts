import { expect, test } from 'vitest'
import type { DeviceDiscoveryStatus } from '#common/records/nearby/local_network_status.ts'
import { NetworkDiscovery } from './network_discovery.ts'

test('limits the number of found devices, but still updates known ones', () => {
  const updates: DeviceDiscoveryStatus[] = []
  const discovery = new NetworkDiscovery({
    self: () => ({ alias: 'Anna', fingerprint: 'anna' }),
    changed: (status) => updates.push(status),
    onAddressChange: () => {},
  })
  const addDevice = (ip: string, name: string) =>
    discovery.addDevice({ name, ip, port: 45999, deviceId: name })
  addDevice('10.0.0.2', 'Ben')
  for (let host = 0; host < 5000; host++) addDevice(`10.1.${host >> 8}.${host & 255}`, 'nobody')
  addDevice('10.0.0.2', 'Ben’s phone')
  expect(updates.length).toBeLessThan(200)
  expect(discovery.status.discoveredDevices.length).toBeLessThan(200)
  expect(updates.at(-1)?.discoveredDevices[0]?.name).toBe('Ben’s phone')
})
