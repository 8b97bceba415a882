import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { aDay, aMinute } from '#common/time/durations.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { SecretStore } from '#core/settings/secret_store.ts'
import { PasscodeThrottle } from './passcode_throttle.ts'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance'], now: 1_800_000_000_000 }))
afterEach(() => void vi.useRealTimers())

const pass = (milliseconds: number) => vi.advanceTimersByTime(milliseconds)
const wrong = async () => false
const right = async () => true

/** Opens the stored state, as after the process was killed and started again. */
async function start(folder: string): Promise<PasscodeThrottle> {
  return new PasscodeThrottle(await SecretStore.open(join(folder, 'secrets.json')))
}

test('each wrong code costs twice the time, a quarter of an hour at most, and the right one none', async () => {
  const codes = await start(await testFolder())
  const costs: number[] = []
  for (let count = 0; count < 14; count++) {
    await codes.try(wrong)
    costs.push(codes.wait / 1000)
    if (codes.wait > 0) expect(await codes.try(right)).toBe(false)
    pass(codes.wait)
  }
  expect(costs).toEqual([0, 0, 1, 2, 4, 8, 16, 32, 64, 128, 256, 512, 900, 900])
  expect(await codes.try(right)).toBe(true)
  expect(codes.wait).toBe(0)
})

test.each([
  ['at once', 0, 0, 8],
  ['later', 3000, 0, 5],
  ['with a clock that was set back', 0, -aDay, 8],
  ['the next day', aDay, 0, 0],
])('a core that starts %s goes on where the last one was killed', async (_, later, clock, left) => {
  const folder = await testFolder()
  const codes = await start(folder)
  for (let count = 0; count < 6; count++) {
    await codes.try(wrong)
    if (count < 5) pass(codes.wait)
  }
  pass(later)
  vi.setSystemTime(Date.now() + clock)
  const next = await start(folder)
  expect(Math.round(next.wait / 1000)).toBe(left)
  expect(next.wait).toBeLessThan(15 * aMinute)
})

test('a code that is being checked when the core is killed has cost its time', async () => {
  const folder = await testFolder()
  const codes = await start(folder)
  // After this many wrong codes the next wait takes minutes, so the test moves the clock.
  for (let count = 0; count < 10; count++) {
    await codes.try(wrong)
    pass(codes.wait)
  }
  void codes.try(() => new Promise(() => {}))
  await vi.waitFor(async () => expect((await start(folder)).wait).toBeGreaterThan(0))
})
