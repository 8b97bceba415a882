import { expect, test } from 'vitest'
import { PlatformHelper } from './is_ios_or_harmony_os.ts'

test.each([
  ['an iPhone', 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)', 5, true],
  ['an iPad', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 5, true],
  ['a Mac', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 0, false],
  ['HarmonyOS', 'Mozilla/5.0 (Phone; OpenHarmony 5.0)', 5, true],
  ['Android', 'Mozilla/5.0 (Linux; Android 15; Pixel 7)', 5, false],
])('tells iOS and HarmonyOS from other systems: %s', (_, userAgent, maxTouchPoints, expected) => {
  expect(PlatformHelper.isIOSOrOhos({ userAgent, maxTouchPoints })).toBe(expected)
})
