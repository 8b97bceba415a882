import { existsSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import fc from 'fast-check'
import { afterEach, expect, test } from 'vitest'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { anyUserAction, type ExpectedEntries, readEntries, sortEntries } from '#core/db/test_user_actions.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { account, BreakableProxy, startWebDav } from './remote/web_dav/test_web_dav_server.ts'
import { type TestDevice, testDevice } from './test_device.ts'

afterEach(() => setClockOffset(0))

export const hour = 3_600_000

/** Creates three devices of one user that sync through a folder or a server. Their clocks differ by hours. */
export async function threeDevices(place: 'folder' | 'server') {
  const folder = await testFolder()
  const way = place === 'server' ? await BreakableProxy.to(await startWebDav(folder)) : undefined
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
  /**
   * Starts a sync that gets interrupted: with a server, the connection breaks after `after` bytes; with a folder, the sync is
   * stopped after a while.
   */
  const interruptSync = async (device: TestDevice, after: number) => {
    if (way) way.left = after
    const end = way ? undefined : setTimeout(device.stop, after / 500)
    await device.sync().catch(() => {})
    clearTimeout(end)
    if (way) way.left = Number.POSITIVE_INFINITY
  }
  return { devices, breakOff: interruptSync }
}

/**
 * Creates the missing files of photos that random user actions have added. The content of each file is derived from its path.
 */
async function createPhotoFiles({ db, image }: TestDevice): Promise<void> {
  await mkdir(image(''), { recursive: true })
  for (const { path } of db.rows(diaryMediaTable)) {
    if (!path.startsWith('http') && !existsSync(image(path))) await writeFile(image(path), path.repeat(999))
  }
}

export const anyDeviceIndex = fc.nat(2)

/**
 * Defines the sync tests for one kind of sync location, a folder or a server. Each kind has its own test file, so that they run
 * in parallel.
 */
export function defineDeviceTests(place: 'folder' | 'server'): void {
  test('shows the last change on all devices, whatever their clocks say', async () => {
    const steps = fc.array(fc.tuple(anyDeviceIndex, anyUserAction), { minLength: 4, maxLength: 8 })
    const lives = fc.asyncProperty(steps, async (steps) => {
      const { devices } = await threeDevices(place)
      const life: ExpectedEntries = new Map()
      for (const [index, [at, act]] of steps.entries()) {
        for (const device of [...devices.slice(at), ...devices.slice(0, at)]) {
          setClockOffset(index * 60_000 + device.skew)
          if (device === devices[at]) act(device.db, life)
          expect(await device.sync()).toMatchObject({ succeeded: true })
          expect(sortEntries(readEntries(device.db))).toEqual(sortEntries(life))
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  })

  test('brings all devices to the same state with all photos after interrupted syncs', async () => {
    const step = fc.tuple(anyDeviceIndex, fc.option(anyUserAction, { freq: 3 }), fc.nat(100_000))
    const lives = fc.asyncProperty(fc.array(step, { minLength: 10, maxLength: 25 }), async (steps) => {
      const { devices, breakOff } = await threeDevices(place)
      for (const [index, [at, act, after]] of steps.entries()) {
        const device = devices[at] as (typeof devices)[0]
        setClockOffset(index * 60_000 + device.skew)
        if (act) act(device.db, new Map(readEntries(device.db)))
        if (act) await createPhotoFiles(device)
        else await breakOff(device, after)
      }
      for (const device of [...devices, ...devices, ...devices]) {
        setClockOffset(hour + device.skew)
        expect(await device.sync()).toMatchObject({ succeeded: true })
      }
      const [life] = devices.map(({ db }) => sortEntries(readEntries(db)))
      for (const { db, image } of devices) {
        expect(sortEntries(readEntries(db))).toEqual(life)
        const medias = db.diaryPieceDao
          .getDiaries()
          .flatMap(({ medias, comments }) => [...medias, ...comments.flatMap((comment) => comment.medias)])
        for (const { path } of medias.filter(({ path }) => !path.startsWith('http'))) {
          expect((await readFile(image(path), 'utf8')) === path.repeat(999)).toBe(true)
        }
      }
    })
    await fc.assert(lives, { numRuns: 3 })
  })
}
