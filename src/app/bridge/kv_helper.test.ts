import { expect, test } from 'vitest'
import type { SettingValue } from '#common/settings/setting_value.ts'
import { setCallTransport } from './core.ts'
import { KVHelper } from './kv_helper.ts'

test('keeps the last value of a switch that is tapped several times while the disk is slow', async () => {
  const answers: ((stored: SettingValue) => void)[] = []
  setCallTransport(() => new Promise((resolve) => answers.push(resolve)))
  const taps = [true, false, true].map((value) => KVHelper.put('vibrate', value))

  // The core returns the value that it has by then. Before it has written the first change, it has already received the second.
  for (const stored of [false, false, true]) answers.shift()?.(stored)
  await Promise.all(taps)
  expect(KVHelper.get('vibrate')).toBe(true)
})
