import { stat } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { PairedDevice } from '#core/nearby/paired_device.ts'
import { LocalNetworkDataController } from './local_network_data_controller.ts'

test('stops a download that is longer than announced', async () => {
  const server = createServer(({ url = '' }, response) => {
    if (url.startsWith('/download')) response.end('x'.repeat(5_000_000))
    else
      response.end(
        JSON.stringify([5, -1].map((size) => ({ path: `${size}.jpg`, name: `${size}.jpg`, size }))),
      )
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close().closeAllConnections())
  const { port } = server.address() as AddressInfo
  const self = { alias: 'Anna', fingerprint: 'anna' }
  const peer = new PairedDevice({ name: 'Ben', ip: '127.0.0.1', port, deviceId: 'ben' }, self, undefined)
  const remote = new LocalNetworkDataController({
    peer: () => peer,
    onReceived: () => {},
    onWaiting: () => {},
  })
  await remote.init({} as SyncConfig, { signal: new AbortController().signal, isTest: false })
  const [photo, ...others] = await remote.getFiles()
  expect(others).toEqual([])
  const draft = join(await testFolder(), 'photo')
  await expect(remote.downloadFile(photo as SyncFile, draft)).rejects.toThrow('longer than')
  expect((await stat(draft)).size).toBe(0)
})
