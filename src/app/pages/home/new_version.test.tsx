import { expect, test, vi } from 'vitest'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppVersionInfo } from '#common/records/account/app_version_info.ts'
import { startRealCore } from '../../../../test/real_core.ts'
import { showNewVersion } from './new_version.tsx'

test('a new release is told of until the person wants to hear no more of it, and then the next one', async () => {
  await startRealCore()
  const show = vi.spyOn(NavigationHelper, 'showBottomDialog')
  const told = (version: number) => {
    show.mockClear()
    showNewVersion(AppVersionInfo.of({ version }))
    return show.mock.calls.length > 0
  }
  expect(told(121)).toBe(true)
  await KVHelper.put('ignore_version_121', true)
  expect([told(121), told(122)]).toEqual([false, true])
})
