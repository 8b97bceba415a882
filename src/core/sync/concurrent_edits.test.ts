/*
 * Checks by random trials that overlapping syncs of three devices neither lose nor repeat text.
 * Each trial edits the single entry "a" on randomly chosen devices while other devices may be
 * halfway through a sync. `runInSteps` makes that possible by halting a sync around its snapshot
 * until the test calls `step` again. At the end the paused runs are finished, all devices sync in
 * rounds, and their texts are compared.
 */
import fc from 'fast-check'
import { afterEach, expect, test, vi } from 'vitest'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { bodyOf } from '#core/db/test_diary.ts'
import type { TestDevice } from './test_device.ts'
import { anyDeviceIndex, hour, threeDevices } from './test_three_devices.ts'
import { DiarySyncLocalDataController } from './this_device_data.ts'

afterEach(() => setClockOffset(0))

/**
 * Lets a test run the sync of a device in steps, with pauses before and after the snapshot is created. So other devices can
 * sync in between.
 */
function runInSteps(device: TestDevice) {
  const local = device.locator.get(DiarySyncLocalDataController)
  // Bound before the spy replaces the method, or the mock below would call itself instead of the
  // real one.
  const pack = local.packDatabase.bind(local)
  // `arrive` settles the step that the test is awaiting, and `goOn` releases the paused sync. Both
  // are replaced at each pause or step.
  let [arrive, goOn] = [() => {}, () => {}]
  const pause = () =>
    new Promise<void>((done) => {
      goOn = done
      arrive()
    })
  const packing = vi.spyOn(local, 'packDatabase').mockImplementation(async (path) => {
    await pause()
    const state = await pack(path)
    await pause()
    return state
  })
  let isUnderWay = false
  const step = () =>
    new Promise<void>((done) => {
      arrive = done
      if (isUnderWay) return goOn()
      isUnderWay = true
      // Clears the flag first, so that the next step starts a new sync instead of releasing one
      // that has ended.
      const end = () => {
        isUnderWay = false
        arrive()
      }
      // A sync that fails ends its step as well. Otherwise the test would wait forever.
      device.sync().then(end, end)
    })
  const end = async () => {
    // Restoring the method comes last: with the mock in place, the plain syncs at the end of the
    // test would stop at a pause that nobody releases.
    while (isUnderWay) await step()
    packing.mockRestore()
  }
  return { step, end }
}

test('keeps each word of all devices exactly once, however their syncs overlap', async () => {
  const words = 'sea tea owl fig bay ivy elm oak'.split(' ')
  // Repeated values are drawn more often: a step has a chance of 3 in 7, a stop 1 in 7.
  const deeds = fc.constantFrom('write', 'write', 'mood', 'step', 'step', 'step', 'stop')
  const steps = fc.array(fc.tuple(anyDeviceIndex, deeds, fc.boolean()), { minLength: 12, maxLength: 40 })
  const textOf = ({ db }: TestDevice) => db.diaryPieceDao.queryDiaryById('a')?.event ?? ''
  const wordsOf = (device: TestDevice) =>
    QuillDocumentHelper.diaryToPlainText(textOf(device)).split(/\s+/).filter(Boolean)
  const property = fc.asyncProperty(steps, async (steps) => {
    const { devices } = await threeDevices('folder')
    const written: string[] = []
    const phone = devices[0] as TestDevice
    await phone.write('a', 'sunny')
    for (const device of devices) await device.sync()
    const runs = devices.map(runInSteps)
    for (const [index, [at, deed, isFirst]] of steps.entries()) {
      const device = devices[at] as (typeof devices)[0]
      setClockOffset(index * 60_000 + device.skew)
      // Undefined once all eight words are used. Further writes are then skipped, so no word is
      // written twice.
      const word = words[written.length]
      if (deed === 'mood') device.db.diaryPieceDao.updateDiaryPieceMood(['a'], String(index), now())
      if (deed === 'step') await runs[at]?.step()
      if (deed === 'stop') device.stop()
      if (deed !== 'write' || !word) continue
      const opened = device.db.diaryPieceDao.queryDiaryById('a') as Diary
      const known = wordsOf(device)
      const event = bodyOf((isFirst ? [word, ...known] : [...known, word]).join('\n'))
      device.db.diaryPieceDao.saveDiary({ ...opened, event, mood: word }, opened)
      written.push(word)
    }
    for (const run of runs) await run.end()
    // In a single round, the first device would sync before the others have delivered their last
    // edits.
    for (const device of [...devices, ...devices, ...devices]) {
      setClockOffset(hour + device.skew)
      expect(await device.sync()).toMatchObject({ succeeded: true })
    }
    expect(wordsOf(phone).toSorted()).toEqual(written.toSorted())
    for (const device of devices) expect(textOf(device)).toBe(textOf(phone))
  })
  await fc.assert(property, { numRuns: 6 })
})
