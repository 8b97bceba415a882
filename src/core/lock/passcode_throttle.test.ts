/*
 * Runs the throttle against a real secrets file while the clocks are faked, so waits of minutes
 * pass at once. A restart is imitated by opening another throttle on the same folder, which knows
 * only what the first one has stored.
 */
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { aDay, aMinute } from '#common/time/durations.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { SecretStore } from '#core/settings/secret_store.ts'
import { PasscodeThrottle } from './passcode_throttle.ts'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance'], now: 1_800_000_000_000 }))
afterEach(() => void vi.useRealTimers())

const advanceClock = (milliseconds: number) => vi.advanceTimersByTime(milliseconds)
const wrong = async () => false
const right = async () => true

/** Creates a throttle from the stored number of wrong passcodes, as after the process was killed and started again. */
async function startThrottle(folder: string): Promise<PasscodeThrottle> {
  return new PasscodeThrottle(await SecretStore.open(join(folder, 'secrets.json')))
}

test('doubles the wait after each wrong passcode, up to 15 minutes', async () => {
  const throttle = await startThrottle(await testFolder())
  const waits: number[] = []
  for (let count = 0; count < 14; count++) {
    await throttle.try(wrong)
    waits.push(throttle.wait / 1000)
    // During a wait even the right passcode is refused unchecked. Otherwise it would reset the
    // counter, and the series would start over.
    if (throttle.wait > 0) expect(await throttle.try(right)).toBe(false)
    advanceClock(throttle.wait)
  }
  // The third wrong passcode costs 1000 * 2 ** 0 ms. The thirteenth would cost 1024 seconds, which
  // is cut to 900.
  expect(waits).toEqual([0, 0, 1, 2, 4, 8, 16, 32, 64, 128, 256, 512, 900, 900])
  expect(await throttle.try(right)).toBe(true)
  expect(throttle.wait).toBe(0)
})

// Six wrong passcodes lead to 1000 * 2 ** 3 ms, so 8 seconds, of which a delay of 3 seconds leaves
// 5. With the clock set back, the elapsed time is negative and counts as 0.
test.each([
  ['at once', 0, 0, 8],
  ['later', 3000, 0, 5],
  ['after the clock was set back', 0, -aDay, 8],
  ['the next day', aDay, 0, 0],
])('continues the wait in a core that starts %s', async (_, delay, clockChange, secondsLeft) => {
  const folder = await testFolder()
  const throttle = await startThrottle(folder)
  for (let count = 0; count < 6; count++) {
    await throttle.try(wrong)
    if (count < 5) advanceClock(throttle.wait)
  }
  advanceClock(delay)
  vi.setSystemTime(Date.now() + clockChange)
  const nextThrottle = await startThrottle(folder)
  expect(Math.round(nextThrottle.wait / 1000)).toBe(secondsLeft)
  expect(nextThrottle.wait).toBeLessThan(15 * aMinute)
})

test('counts a passcode as wrong if the core is killed while it is checked', async () => {
  const folder = await testFolder()
  const secrets = await SecretStore.open(join(folder, 'secrets.json'))
  const throttle = new PasscodeThrottle(secrets)
  // After ten wrong passcodes the user must wait for minutes, so the test moves the clock.
  for (let count = 0; count < 10; count++) {
    await throttle.try(wrong)
    advanceClock(throttle.wait)
  }
  // Goes on as soon as the check has begun. By then the eleventh attempt has already been handed
  // to the store.
  await new Promise<void>((checkBegins) => {
    const neverEnds = new Promise<boolean>(() => {})
    void throttle.try(() => {
      checkBegins()
      return neverEnds
    })
  })
  // The file must be complete before the next start, which deletes unfinished files.
  await secrets.flushed()
  // The tenth wait of 128 seconds is over, so a wait that is left here comes from the eleventh
  // passcode.
  expect((await startThrottle(folder)).wait).toBeGreaterThan(0)
})
