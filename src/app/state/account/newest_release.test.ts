/*
 * Runs the version check twice against an in-process core that refuses it, first without a stored
 * user and then with one.
 */
import { expect, test } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { S } from '#common/texts/s.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { appVersionProvider } from './newest_release.ts'

test('tells only a signed-in user that the server has ended the session', async () => {
  const { container, settings, call } = await startInProcessCore()
  // Only the version call fails. All others still reach the in-process core.
  setCallTransport(async (name, args) => {
    if (name === 'vomoNetwork.fetchAppVersion') throw new AppException('Refused', 'errorSignedOut')
    return call(name, args)
  })
  const release = container.notifier(appVersionProvider)
  await release.refresh()
  // This check must come before the user is stored, because both read the same shared toast.
  expect(toast.value.text).toBe('')
  settings.put('user', '{"email":"ann@example.org","token":"secret"}')
  await release.refresh()
  expect(toast.value.text).toBe(S.loginExpired)
})
