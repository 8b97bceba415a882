/*
 * Tests the sync state and the sync settings together, against a core that runs in the test's own
 * process. The first test leads one diary through waiting, running, success and failure, so its
 * steps depend on their order. The second turns services on and off and compares the toast and the
 * stored record.
 */
import { rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { core } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { ProviderContainer } from '#app/providers/provider_container.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { syncConfigProvider } from './sync_config.ts'
import { syncStateProvider } from './sync_state.ts'

test('shows the state of the sync, also on a new page and after a failure', async () => {
  const { container, locator } = await startInProcessCore()
  const folder = await testFolder()
  const config = container.notifier(syncConfigProvider)
  const button = container.notifier(syncStateProvider)
  const status = () => container.read(syncStateProvider).status
  const shows = (expected: string) => vi.waitFor(() => expect(status()).toBe(expected))
  const write = (mood: string) => locator.get(AppDb).run('UPDATE vomo_diary_piece SET mood = ?', mood)
  // A direct write to the database is enough: the state has to follow what the core reports,
  // without a call to the notifier.
  write('sunny')
  await shows('needsSync')

  // The folder has to come first, because `change` refuses `localSync` while `localSyncDir` is
  // empty.
  config.change('localSyncDir', folder)
  config.change('localSync', true)
  expect(await core.sync.start('sync')).toBeNull()
  await shows('syncing')
  // `start` gives null if the sync has begun, otherwise the reason as text. Here the first sync is
  // still running.
  expect(await core.sync.start('sync')).toBe('Syncing…')
  // A second container builds its own notifier, which must find the running job although it saw
  // none of the earlier events.
  const other = new ProviderContainer()
  expect(other.read(syncStateProvider).status).toBe('syncing')
  await shows('success')
  expect(other.read(syncStateProvider).status).toBe('success')
  button.noteSeen()
  expect(status()).toBe('idle')

  write('rain')
  await shows('needsSync')
  // A plain file in place of the `Data` folder makes the next sync fail.
  await rm(join(folder, 'Data'), { recursive: true })
  await writeFile(join(folder, 'Data'), 'in the way')
  await core.sync.start('sync')
  await shows('failure')
  button.noteSeen()
  // `noteSeen` returns early unless the status is success, so the failure stays visible.
  expect(container.read(syncStateProvider)).toMatchObject({ status: 'failure', needSyncing: true })

  await rm(join(folder, 'Data'))
  // The sync folder is empty now, as if its drive wasn't connected. Choosing the folder again starts a new sync.
  config.chooseFolder(folder)
  await core.sync.start('sync')
  await shows('success')
  other.dispose()
})

test('refuses to turn on two services that exclude each other', async () => {
  const { container } = await startInProcessCore()
  const config = container.notifier(syncConfigProvider)

  config.change('webDAVSync', true)
  // Both obstacles apply here, WebDAV and the missing folder. `change` checks the folder first, so
  // that toast appears.
  config.change('localSync', true)
  expect(toast.value.text).toBe('Choose a local folder for sync first')
  config.change('localSyncDir', '/somewhere')
  config.change('localSync', true)
  config.change('baiduSync', true)
  expect(toast.value.text).toBe('Another sync method is already enabled')
  // The last two refusals show the same toast, so the record has to prove that neither service was
  // turned on.
  expect(container.read(syncConfigProvider)).toMatchObject({
    webDAVSync: true,
    localSync: false,
    baiduSync: false,
  })

  config.change('webDAVSync', false)
  config.change('baiduSync', true)
  // The two cloud drives don't exclude each other: their lists name only WebDAV and the local
  // folder.
  config.change('aliYunSync', true)
  expect(container.read(syncConfigProvider)).toMatchObject({ baiduSync: true, aliYunSync: true })
})
