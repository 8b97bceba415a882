import { expect, test } from 'vitest'
import { syncJobKind } from '#common/records/sync/sync_job.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { LocalNetworkManager } from './local_network_manager.ts'

async function device() {
  const { locator, api } = await testDevice('Phone', {})
  const jobs = locator.get(Jobs)
  const status = () => jobs.list().find(({ kind }) => kind === syncJobKind.name)?.status
  return { api, jobs, status, sync: locator.get(LocalNetworkManager).pairedDeviceSync }
}

test('blocks other syncs while another device downloads the diary', async () => {
  const { api, status, sync } = await device()
  sync.handleRemoteStart()
  expect([sync.transfer?.type, status()]).toEqual(['push', 'running'])
  expect(await api.nearby.startLocalNetworkSync('pull')).toBe('同步正在进行中')
  await sync.handleRemoteStop(true)
  expect([sync.transfer, status()]).toEqual([null, 'done'])
  expect(api.sync.log().newest).toContain('同步完成')
  sync.handleRemoteStart()
  await sync.handleRemoteStop(false)
  expect(api.sync.log().newest).toContain('同步失败')
})

test('continues a running sync while another device starts and ends a download', async () => {
  const { jobs, status, sync } = await device()
  let end = () => {}
  jobs.start(
    syncJobKind,
    () =>
      new Promise((resolve) => {
        end = () =>
          resolve({
            action: 'sync',
            type: 'webDav',
            succeeded: true,
            message: '',
            isStartedByUser: false,
            reconfigure: false,
          })
      }),
  )
  sync.handleRemoteStart()
  expect(sync.transfer?.type).toBe('push')
  await sync.handleRemoteStop(true)
  expect([sync.transfer, status()]).toEqual([null, 'running'])
  end()
})
