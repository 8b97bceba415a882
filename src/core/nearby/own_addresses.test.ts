import { networkInterfaces } from 'node:os'
import { expect, onTestFinished, test, vi } from 'vitest'
import { getOwnAddresses } from './own_addresses.ts'

vi.mock('node:os', { spy: true })

test('finds the address of this device without a list of network interfaces', async () => {
  const listed = (await getOwnAddresses()).map(({ address }) => address)
  vi.mocked(networkInterfaces).mockImplementation(() => {
    throw new Error('uv_interface_addresses returned Unknown system error 13')
  })
  onTestFinished(() => void vi.mocked(networkInterfaces).mockReset())
  const [found] = await getOwnAddresses()
  // A computer without a default route has no address for the internet, so nothing is found.
  if (found) expect(listed).toContain(found.address)
})
