import { expect, test } from 'vitest'
import type { SettingValue } from '#common/settings/setting_value.ts'
import { setCallTransport } from './core.ts'
import { KVHelper } from './kv_helper.ts'

test('keeps the last value of a switch that is tapped several times while the disk is slow', async () => {
  const answers: ((stored: SettingValue) => void)[] = []
  setCallTransport(() => new Promise((resolve) => answers.push(resolve)))
  const taps = [true, false, true].map((value) => KVHelper.put('vibrate', value))

  // Each answer contains the value that the core has stored by then. The core has received the second change before it has
  // written the first one, so the first answer already contains the second change.
  for (const stored of [false, false, true]) answers.shift()?.(stored)
  await Promise.all(taps)
  expect(KVHelper.get('vibrate')).toBe(true)
})
