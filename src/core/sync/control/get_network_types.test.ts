/*
 * Feeds invented interface lists to `getNetworkTypes` and checks which kinds it finds, so the
 * result doesn't depend on the computer that runs the tests.
 */
import { networkInterfaces } from 'node:os'
import { expect, onTestFinished, test, vi } from 'vitest'
import { getNetworkTypes } from './get_network_types.ts'

vi.mock('node:os', { spy: true })

/**
 * Holds just the two fields that `getNetworkTypes` reads, hence the cast.
 */
const at = (address: string) => [{ address, internal: false }] as ReturnType<typeof networkInterfaces>['']

// In the second case `eth0` and `en0` drop out by their link-local addresses, `utun3` and
// `docker0` by their names.
test.each([
  [
    'a phone with Wi-Fi and a mobile network',
    { wlan0: at('192.168.1.7'), rmnet0: at('10.2.3.4') },
    ['wifi', 'mobile'],
  ],
  [
    'a computer without a network cable',
    { eth0: at('169.254.3.4'), en0: at('fe80::1'), utun3: at('10.0.0.2'), docker0: at('172.17.0.1') },
    [],
  ],
  ['a computer with a network cable', { eno1: at('192.168.1.8'), tailscale0: at('100.1.2.3') }, ['ethernet']],
])('%s', (_, found, kinds) => {
  vi.mocked(networkInterfaces).mockReturnValue(found)
  onTestFinished(() => void vi.mocked(networkInterfaces).mockReset())
  expect([...getNetworkTypes()]).toEqual(kinds)
})

test('assumes a connection if the system lists no network interfaces', () => {
  vi.mocked(networkInterfaces).mockImplementation(() => {
    throw new Error('uv_interface_addresses returned Unknown system error 13')
  })
  onTestFinished(() => void vi.mocked(networkInterfaces).mockReset())
  // Checks only that the set isn't empty, not which kind is assumed.
  expect(getNetworkTypes().size).toBe(1)
})
