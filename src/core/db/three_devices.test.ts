/*
 * Runs random user actions on three databases whose clocks differ by hours, and checks that
 * merging makes them agree. The first test merges after each action and compares all devices with
 * one expected state. The second mixes actions with one-way merges, then checks that the devices
 * end up equal and that photos and comments are missing only where an action removed them.
 */
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { setClockOffset } from '#common/time/clock.ts'
import { aMinute, anHour } from '#common/time/durations.ts'
import type { AppDb } from './app_db.ts'
import { mergeAllDevices, testDiary } from './test_diary.ts'
import {
  anyUserAction,
  type ExpectedEntries,
  readEntries,
  sortEntries,
  type UserAction,
} from './test_user_actions.ts'

afterEach(() => setClockOffset(0))

/** Error of each device's clock in ms. */
const clockErrors = [0, 7, -5].map((hours) => hours * anHour)
const anyDevice = fc.nat(2)

const openDevices = () => Promise.all(clockErrors.map(() => testDiary()))

/** Empties the databases of the devices, then runs each step on one of the devices. */
async function runSteps<Step>(
  devices: readonly AppDb[],
  steps: readonly (readonly [at: number, step: Step])[],
  runStep: (here: AppDb, step: Step) => unknown,
): Promise<void> {
  const historyTables = ['diary_entry_history', 'diary_known_text']
  const tables = [
    'vomo_diary_piece',
    'vomo_diary_piece_tag_rel',
    'vomo_diary_comment',
    'diary_media',
    ...historyTables,
  ]
  // The databases are opened once per test and serve all its runs, so each run has to clear what
  // the last one left.
  for (const db of devices) for (const table of tables) db.run(`DELETE FROM ${table}`)
  for (const [index, [at, step]] of steps.entries()) {
    // Steps are a minute apart, plus the device's error: step 3 on device 1 runs at 3 minutes and
    // 7 hours. All devices share this one offset, so steps can't run in parallel.
    setClockOffset(index * aMinute + (clockErrors[at] ?? 0))
    await runStep(devices[at] as AppDb, step)
  }
}

const stepsOf = <Step>(step: fc.Arbitrary<Step>) =>
  fc.array(fc.tuple(anyDevice, step), { maxLength: 25, size: 'max' })

test('keeps the last change on all devices, even if their clocks are wrong', async () => {
  const devices = await openDevices()
  await fc.assert(
    fc.asyncProperty(stepsOf(anyUserAction), async (steps) => {
      const expected: ExpectedEntries = new Map()
      await runSteps(devices, steps, async (here, act) => {
        act(here, expected)
        // With the others up to date before the next action, one expected state is enough for all
        // three.
        for (const db of devices) if (db !== here) await db.merge(here)
        for (const db of devices) expect(sortEntries(readEntries(db))).toEqual(sortEntries(expected))
      })
    }),
    { numRuns: 40 },
  )
})

test('merges three devices to the same state, without losing photos or comments', async () => {
  const devices = await openDevices()
  /** An action of a user, or the index of the device from which to merge. */
  const step: fc.Arbitrary<UserAction | number> = fc.oneof(anyUserAction, anyDevice)
  await fc.assert(
    fc.asyncProperty(stepsOf(step), async (steps) => {
      const kept = new Map<string, string>()
      const removed = new Set<string>()
      await runSteps(devices, steps, async (here, step) => {
        if (typeof step === 'number') {
          const there = devices[step] as AppDb
          if (here !== there) await here.merge(there)
          return
        }
        const before = readEntries(here)
        // The action gets a throwaway copy, since what counts here is the device's state before
        // and after.
        step(here, new Map(before))
        for (const [id, { place, things }] of readEntries(here)) {
          // Matches comments by '@' and photos by their space. Moods, tags and covers have
          // neither.
          for (const thing of things) if (/^@| /.test(thing)) kept.set(thing, id)
          // An entry in the bin shows no things, which would otherwise all count as removed.
          if (place !== 'home') continue
          for (const thing of before.get(id)?.things ?? []) if (!things.includes(thing)) removed.add(thing)
        }
      })
      await mergeAllDevices(devices, 4)
      const expected = readEntries(devices[0] as AppDb)
      for (const db of devices) expect(sortEntries(readEntries(db))).toEqual(sortEntries(expected))
      for (const { things } of expected.values()) {
        const tags = things.filter((thing) => thing.startsWith('#'))
        expect(tags).toEqual([...new Set(tags)])
      }
      const missing = [...kept].filter(([thing, id]) => {
        const entry = expected.get(id)
        const [owner = ''] = thing.split(' ')
        const isRemoved = removed.has(thing) || removed.has(owner)
        return entry?.place === 'home' && !entry.things.includes(thing) && !isRemoved
      })
      expect(missing).toEqual([])
    }),
    { numRuns: 100 },
  )
})
