/*
 * Random sequences of acts run on two diaries that merge with each other, under clocks that
 * disagree by an hour. One test merges both ways after each act and compares both diaries with the
 * expected state; in the other, merging is itself a random step, and the comparison waits until
 * the end. Each test opens its two diaries once and shares them between all its runs, so `lives`
 * has to empty them first.
 */
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { setClockOffset } from '#common/time/clock.ts'
import type { AppDb } from './app_db.ts'
import { testDiary } from './test_diary.ts'
import { type Act, anyAct, inOrder, type Life, shownBy } from './test_life.ts'

// The clock offset outlives a test, so it is put back to zero here.
afterEach(() => setClockOffset(0))

/** Does it on one of two new diaries, the clock of the second one an hour off. */
function lives(
  [first, second]: readonly [AppDb, AppDb],
  steps: readonly (readonly [isSecond: boolean, act: Act | null])[],
  skew: number,
  step: (here: AppDb, there: AppDb, act: Act | null) => void,
): void {
  const tables = ['vomo_diary_piece', 'vomo_diary_piece_tag_rel', 'vomo_diary_comment', 'diary_media']
  for (const db of [first, second]) for (const table of tables) db.run(`DELETE FROM ${table}`)
  for (const [index, [isSecond, act]] of steps.entries()) {
    // With a skew of 3_600_000, step 3 on the second device happens at 3_600_030 and step 4 on the
    // first at 40. The later act then has the earlier time.
    setClockOffset(index * 10 + (isSecond ? skew : 0))
    if (isSecond) step(second, first, act)
    else step(first, second, act)
  }
}

const skews = fc.constantFrom(-3_600_000, 3_600_000)

test('what a person did last holds on both devices, whatever their clocks say', async () => {
  const devices = [await testDiary(), await testDiary()] as const
  const steps = fc.array(fc.tuple(fc.boolean(), anyAct), { maxLength: 25, size: 'max' })
  fc.assert(
    fc.property(steps, skews, (steps, skew) => {
      const life: Life = new Map()
      lives(devices, steps, skew, (here, there, act) => {
        act?.(here, life)
        there.merge(here)
        here.merge(there)
        for (const db of devices) expect(inOrder(shownBy(db))).toEqual(inOrder(life))
      })
    }),
    { numRuns: 200 },
  )
})

test('devices that were apart agree in the end, and no photo or comment is missing that nobody has removed', async () => {
  const devices = [await testDiary(), await testDiary()] as const
  const steps = fc.array(fc.tuple(fc.boolean(), fc.option(anyAct, { freq: 5 })), {
    maxLength: 25,
    size: 'max',
  })
  fc.assert(
    fc.property(steps, skews, (steps, skew) => {
      const kept = new Map<string, string>()
      const removed = new Set<string>()
      lives(devices, steps, skew, (here, there, act) => {
        // A step without an act only merges, and only into the device whose turn it is. Until such
        // a step the two drift apart.
        if (!act) return here.merge(there)
        const before = shownBy(here)
        // The act gets a copy of the map, because `before` is still needed to find out what the
        // act took away.
        act(here, new Map(before))
        for (const [id, { place, things }] of shownBy(here)) {
          for (const thing of things) if (/^@| /.test(thing)) kept.set(thing, id)
          // Only what disappears from an entry that is still at home counts as removed.
          if (place !== 'home') continue
          for (const thing of before.get(id)?.things ?? []) if (!things.includes(thing)) removed.add(thing)
        }
      })
      for (let round = 0; round < 3; round++) {
        devices[1].merge(devices[0])
        devices[0].merge(devices[1])
      }
      const life = shownBy(devices[0])
      expect(inOrder(life)).toEqual(inOrder(shownBy(devices[1])))
      const missing = [...kept].filter(([thing, id]) => {
        const entry = life.get(id)
        const [owner = ''] = thing.split(' ')
        // The part before the first space names the owner: 'x y' also counts as removed once 'x'
        // is. A thing without a space is its own owner.
        const isRemoved = removed.has(thing) || removed.has(owner)
        return entry?.place === 'home' && !entry.things.includes(thing) && !isRemoved
      })
      expect(missing).toEqual([])
    }),
    { numRuns: 300 },
  )
})
