/*
 * Checks against the in-process core that ignoring one version silences that version and no other.
 */
import { expect, test, vi } from 'vitest'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { showNewVersion } from './new_version.tsx'

test('shows a new release until the user ignores it, and then the next one', async () => {
  await startInProcessCore()
  const show = vi.spyOn(NavigationHelper, 'showBottomDialog')
  const isShown = (version: number) => {
    // Without this, calls from an earlier check would count for the current one.
    show.mockClear()
    showNewVersion({ version, versionName: '', detail: '' })
    return show.mock.calls.length > 0
  }
  expect(isShown(121)).toBe(true)
  // The key is written out here, so a changed key format in showNewVersion makes the test fail.
  await KVHelper.put('ignore_version_121', true)
  expect([isShown(121), isShown(122)]).toEqual([false, true])
})
