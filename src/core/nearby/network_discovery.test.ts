import { expect, test } from 'vitest'
import type { DeviceDiscoveryStatus } from '#common/records/nearby/local_network_status.ts'
import { NetworkDiscovery } from './network_discovery.ts'

test('limits the number of found devices, but still updates known ones', () => {
  const told: DeviceDiscoveryStatus[] = []
  const discovery = new NetworkDiscovery({
    self: () => ({ alias: 'Anna', fingerprint: 'anna' }),
    changed: (status) => told.push(status),
    onAddressChange: () => {},
  })
  const hear = (ip: string, name: string) => discovery.addDevice({ name, ip, port: 45999, deviceId: name })
  hear('10.0.0.2', 'Ben')
  for (let host = 0; host < 5000; host++) hear(`10.1.${host >> 8}.${host & 255}`, 'nobody')
  hear('10.0.0.2', 'Ben’s phone')
  expect(told.length).toBeLessThan(200)
  expect(discovery.status.discoveredDevices.length).toBeLessThan(200)
  expect(told.at(-1)?.discoveredDevices[0]?.name).toBe('Ben’s phone')
})
