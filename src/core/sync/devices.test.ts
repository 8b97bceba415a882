import { existsSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { bodyOf } from '#core/db/test_diary.ts'
import { anyAct, inOrder, type Life, shownBy } from '#core/db/test_life.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { account, startWebDav, Way } from './remote/web_dav/test_server.ts'
import { type TestDevice, testDevice } from './test_device.ts'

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
    const end = way ? undefined : setTimeout(device.stop, after / 500)
    await device.sync().catch(() => {})
    clearTimeout(end)
    if (way) way.left = Number.POSITIVE_INFINITY
  }
  return { devices, breakOff }
}

/** The photos that an act has added get files on that device, which say what they are. */
async function takePhotos({ db, image }: TestDevice): Promise<void> {
  await mkdir(image(''), { recursive: true })
  for (const { path } of db.rows(diaryMediaTable)) {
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
        for (const device of [...devices.slice(at), ...devices.slice(0, at)]) {
          setClockOffset(index * 60_000 + device.skew)
          if (device === devices[at]) act(device.db, life)
          expect(await device.sync()).toMatchObject({ succeeded: true })
          expect(inOrder(shownBy(device.db))).toEqual(inOrder(life))
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  },
  120_000,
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
        if (act) act(device.db, new Map(shownBy(device.db)))
        if (act) await takePhotos(device)
        else await breakOff(device, after)
      }
      for (const device of [...devices, ...devices, ...devices]) {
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
          expect((await readFile(image(path), 'utf8')) === path.repeat(999)).toBe(true)
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  },
  120_000,
)

test('words that were written into one entry on devices that were apart are all there once, on all of them', async () => {
  const words = 'sea tea owl fig bay ivy elm oak'.split(' ')
  const steps = fc.array(fc.tuple(someDevice, fc.constantFrom('write', 'mood', 'sync'), fc.boolean()), {
    minLength: 8,
    maxLength: 16,
  })
  const lives = fc.asyncProperty(steps, async (steps) => {
    const { devices } = await threeDevices('folder')
    const written: string[] = []
    const textOf = ({ db }: TestDevice) => db.diaryPieceDao.queryDiaryById('a')?.event ?? ''
    const phone = devices[0] as TestDevice
    await phone.write('a', 'sunny')
    for (const device of devices) await device.sync()
    for (const [index, [at, deed, isFirst]] of steps.entries()) {
      const device = devices[at] as (typeof devices)[0]
      setClockOffset(index * 60_000 + device.skew)
      const word = words[written.length]
      if (deed === 'mood') device.db.diaryPieceDao.updateDiaryPieceMood(['a'], String(index), now())
      if (deed === 'sync') await device.sync()
      if (deed !== 'write' || !word) continue
      const opened = device.db.diaryPieceDao.queryDiaryById('a') as Diary
      const lines = QuillDocumentHelper.diaryToPlainText(opened.event).trim().split('\n').filter(Boolean)
      const event = bodyOf((isFirst ? [word, ...lines] : [...lines, word]).join('\n'))
      device.db.diaryPieceDao.saveDiary({ ...opened, event, mood: word }, opened)
      written.push(word)
    }
    for (const device of [...devices, ...devices, ...devices]) {
      setClockOffset(hour + device.skew)
      expect(await device.sync()).toMatchObject({ succeeded: true })
    }
    for (const device of devices) {
      expect(textOf(device)).toBe(textOf(phone))
      const counts = written.map((word) => `${word} ${textOf(device).split(word).length - 1}`)
      expect(counts).toEqual(written.map((word) => `${word} 1`))
    }
  })
  await fc.assert(lives, { numRuns: 4 })
}, 120_000)
