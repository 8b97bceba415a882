/*
 * Property tests that play random sequences of acts on three simulated devices, which share
 * nothing but a folder or a local WebDAV server. The first test syncs all devices after each act,
 * the second keeps them apart and breaks runs off, and the third interleaves their runs step by
 * step. The devices run in one process with one clock, so its offset has to be set for a device
 * before that device acts or syncs.
 */
import { existsSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import fc from 'fast-check'
import { afterEach, expect, test, vi } from 'vitest'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { bodyOf } from '#core/db/test_diary.ts'
import { anyAct, inOrder, type Life, shownBy } from '#core/db/test_life.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { DiarySyncLocalDataController } from './local/diary_sync_local_data_controller.ts'
import { account, startWebDav, Way } from './remote/web_dav/test_server.ts'
import { type TestDevice, testDevice } from './test_device.ts'

// The offset is global and would otherwise carry over into the next test.
afterEach(() => setClockOffset(0))

const hour = 3_600_000

/** Three devices of one person, hours apart. */
async function threeDevices(place: 'folder' | 'server') {
  const folder = await testFolder()
  const way = place === 'server' ? await Way.to(await startWebDav(folder)) : undefined
  const options = {
    preference: place === 'server' ? { webDAVSync: true } : { localSync: true, localSyncDir: folder },
    webDav: { ...account, url: `http://127.0.0.1:${way?.port}/` },
  }
  const devices: (TestDevice & { skew: number })[] = []
  // The clocks of Tablet and Desk are twelve hours apart, far more than the minute between two
  // steps.
  for (const [name, skew] of [
    ['Phone', 0],
    ['Tablet', 7 * hour],
    ['Desk', -5 * hour],
  ] as const) {
    devices.push({ ...(await testDevice(name, options)), skew })
  }
  /** A run that breaks off somewhere: the connection at a byte, or all of it at a moment. */
  const breakOff = async (device: TestDevice, after: number) => {
    if (way) way.left = after
    // For a folder, `after` becomes a delay: 50,000 stops the run after 100 ms. For a server, the
    // same number is the count of bytes that get through.
    const end = way ? undefined : setTimeout(device.stop, after / 500)
    await device.sync().catch(() => {})
    // If the run ended early, the pending timer would otherwise stop a later run of this device.
    clearTimeout(end)
    if (way) way.left = Number.POSITIVE_INFINITY
  }
  return { devices, breakOff }
}

/** The photos that an act has added get files on that device, which say what they are. */
async function takePhotos({ db, image }: TestDevice): Promise<void> {
  await mkdir(image(''), { recursive: true })
  for (const { path } of db.rows(diaryMediaTable)) {
    // The content follows from the path, so a check can later tell a truncated or mixed-up photo
    // without keeping a copy.
    if (!path.startsWith('http') && !existsSync(image(path))) await writeFile(image(path), path.repeat(999))
  }
}

const someDevice = fc.nat(2)

test.each(['folder', 'server'] as const)(
  'what a person did last holds on all devices that meet on a %s, whatever their clocks say',
  async (place) => {
    const steps = fc.array(fc.tuple(someDevice, anyAct), { minLength: 4, maxLength: 8 })
    const lives = fc.asyncProperty(steps, async (steps) => {
      const { devices } = await threeDevices(place)
      const life: Life = new Map()
      for (const [index, [at, act]] of steps.entries()) {
        // The acting device comes first and the others follow, so they find its change. With `at`
        // = 1 the order is Tablet, Desk, Phone.
        for (const device of [...devices.slice(at), ...devices.slice(0, at)]) {
          // In step 3, Desk's clock is 3 minutes minus 5 hours off. Its act therefore bears an
          // earlier time than one on Tablet in step 2, and must still win.
          setClockOffset(index * 60_000 + device.skew)
          // The act changes this one database and the expected state. The other devices can learn
          // of it only by syncing.
          if (device === devices[at]) act(device.db, life)
          expect(await device.sync()).toMatchObject({ succeeded: true })
          expect(inOrder(shownBy(device.db))).toEqual(inOrder(life))
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  },
)

test.each(['folder', 'server'] as const)(
  'devices that were apart, and whose runs broke off, agree in the end and have all photos through a %s',
  async (place) => {
    const step = fc.tuple(someDevice, fc.option(anyAct, { freq: 3 }), fc.nat(100_000))
    const lives = fc.asyncProperty(fc.array(step, { minLength: 10, maxLength: 25 }), async (steps) => {
      const { devices, breakOff } = await threeDevices(place)
      for (const [index, [at, act, after]] of steps.entries()) {
        const device = devices[at] as (typeof devices)[0]
        setClockOffset(index * 60_000 + device.skew)
        // The act gets a throwaway copy as its expected state. While the devices are apart there
        // is no common state to expect, so the end only checks that they agree.
        if (act) act(device.db, new Map(shownBy(device.db)))
        if (act) await takePhotos(device)
        else await breakOff(device, after)
      }
      // After one round, only the last device can have met the changes of all others. The further
      // rounds bring these and the photos back to the rest.
      for (const device of [...devices, ...devices, ...devices]) {
        // Later than any step, as 25 steps take 24 minutes at most, so no device's clock runs
        // backwards.
        setClockOffset(hour + device.skew)
        expect(await device.sync()).toMatchObject({ succeeded: true })
      }
      const [life] = devices.map(({ db }) => inOrder(shownBy(db)))
      for (const { db, image } of devices) {
        expect(inOrder(shownBy(db))).toEqual(life)
        const medias = db.diaryPieceDao
          .getDiaries()
          .flatMap(({ medias, comments }) => [...medias, ...comments.flatMap((comment) => comment.medias)])
        for (const { path } of medias.filter(({ path }) => !path.startsWith('http'))) {
          // Compares to a boolean, so that a failure doesn't print the long contents.
          expect((await readFile(image(path), 'utf8')) === path.repeat(999)).toBe(true)
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  },
)

/** The runs of a device, one step at a time: it takes over what it finds, packs what it has, and hands that on. */
function inSteps(device: TestDevice) {
  const local = device.locator.get(DiarySyncLocalDataController)
  // Must be taken before the spy replaces the method, or the mock would call itself.
  const pack = local.packDatabase.bind(local)
  // The two sides of a handshake: `goOn` releases a paused run, and `arrive` tells the waiting
  // `step` that the run has paused again or ended.
  let [arrive, goOn] = [() => {}, () => {}]
  const pause = () =>
    new Promise<void>((done) => {
      goOn = done
      arrive()
    })
  // Pauses before and after packing, so a run that packs once takes three steps: up to the
  // packing, through it, and on to the end. Other devices can act in between.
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
      const end = () => {
        isUnderWay = false
        arrive()
      }
      // A failed or stopped run also ends the step, otherwise the test would wait forever.
      device.sync().then(end, end)
    })
  const end = async () => {
    // Paused runs are led to their end before the spy goes. If the spy stayed, the final syncs
    // would pause with nobody to release them.
    while (isUnderWay) await step()
    packing.mockRestore()
  }
  return { step, end }
}

test('words from several devices are all there once, however their runs cross', async () => {
  const words = 'sea tea owl fig bay ivy elm oak'.split(' ')
  const deeds = fc.constantFrom('write', 'write', 'mood', 'step', 'step', 'step', 'stop')
  const steps = fc.array(fc.tuple(someDevice, deeds, fc.boolean()), { minLength: 12, maxLength: 40 })
  const textOf = ({ db }: TestDevice) => db.diaryPieceDao.queryDiaryById('a')?.event ?? ''
  const wordsOf = (device: TestDevice) =>
    QuillDocumentHelper.diaryToPlainText(textOf(device)).split(/\s+/).filter(Boolean)
  const lives = fc.asyncProperty(steps, async (steps) => {
    const { devices } = await threeDevices('folder')
    const written: string[] = []
    const phone = devices[0] as TestDevice
    await phone.write('a', 'sunny')
    for (const device of devices) await device.sync()
    const runs = devices.map(inSteps)
    for (const [index, [at, deed, isFirst]] of steps.entries()) {
      const device = devices[at] as (typeof devices)[0]
      setClockOffset(index * 60_000 + device.skew)
      // Each word is used once, so a lost or doubled one shows up in the end. After the eighth,
      // this is undefined and further writes do nothing.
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
    for (const device of [...devices, ...devices, ...devices]) {
      setClockOffset(hour + device.skew)
      expect(await device.sync()).toMatchObject({ succeeded: true })
    }
    // Sorted, because the order in which crossing edits are merged is left open. The next check
    // still demands the identical text on all devices.
    expect(wordsOf(phone).toSorted()).toEqual(written.toSorted())
    for (const device of devices) expect(textOf(device)).toBe(textOf(phone))
  })
  await fc.assert(lives, { numRuns: 6 })
})
