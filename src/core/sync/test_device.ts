import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { onTestFinished, vi } from 'vitest'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { type SyncOutcome, syncJobKind } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { AppCredentials } from '#common/records/sync/to_sync_config.ts'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { createApi } from '#core/create_api.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { readServiceKeys } from '#core/settings/service_keys.ts'
import { setupLocator } from '#core/setup_locator.ts'

interface Options {
  /** Data folder of an earlier test device whose core was killed. The new device gets its entries and settings. */
  readonly home?: string
  readonly preference?: Partial<SyncPreference>
  readonly webDav?: Partial<WebDAVInfo>
  readonly services?: Partial<AppCredentials>
}

/** Starts the app's complete core for a test, with its own database and without the welcome entries. */
export async function testDevice(deviceName: string, options: Options) {
  const { preference, webDav, services, home = await testFolder() } = options
  const keys = { ...readServiceKeys({}), ...services }
  const locator = await setupLocator({ home, album: '', services: keys })
  locator.get(ThisDeviceFacts).initDeviceInfo()
  const settings = locator.get(KeyValueStore)
  if (!options.home) {
    const text = SyncPreference.toJsonText(SyncPreference.of({ deviceName, ...preference }))
    settings.put('sync_preference', text)
  }
  if (webDav) settings.put('web_dav', WebDAVInfo.toJsonText(WebDAVInfo.of(webDav)))
  const db = locator.get(AppDb)
  db.run('PRAGMA synchronous = OFF')
  if (!options.home) db.run('DELETE FROM vomo_diary_piece')
  onTestFinished(async () => {
    await locator.get(Jobs).end()
    db.close()
    await settings.flushed()
  })
  const api = createApi(locator, '')
  const image = (name: string) => join(home, 'documents/image', name)

  return {
    home,
    locator,
    api,
    db,
    image,

    /** Saves an entry, with one photo if `photo` is given. By default the photo's content is its name. */
    async write(id: string, mood: string, photo?: string, content = photo ?? ''): Promise<void> {
      const opened = db.diaryPieceDao.queryDiaryById(id)
      const diary = opened ?? DiaryPieceDataMapper.toModel(rowOf.diary(id))
      const { length: size } = content
      const medias = photo ? [DiaryMedia.of({ name: photo, path: photo, size, mediaType: 'image' })] : []
      if (photo) {
        await mkdir(join(home, 'documents/image'), { recursive: true })
        await writeFile(image(photo), content)
      }
      db.diaryPieceDao.saveDiary({ ...diary, mood, medias }, opened)
    },

    moods: () =>
      db.diaryPieceDao
        .getDiaries()
        .map(({ id, mood }) => `${id} ${mood}`)
        .toSorted(),

    /** Returns the text of all sync logs, which users may send to others. */
    async readLogs(): Promise<string> {
      const files = await api.sync.history()
      return (await Promise.all(files.map(({ path }) => readFile(path, 'utf8')))).join('\n')
    },

    /** Stops the sync that is running. */
    stop(): void {
      for (const { id } of locator.get(Jobs).list()) api.jobs.cancel(id)
    },

    /** Starts a sync, waits for its end and returns its result. */
    async sync(begin: () => string | null = () => api.sync.start('sync')): Promise<SyncOutcome> {
      const refusal = begin()
      if (refusal !== null) throw new Error(refusal)
      const jobs = locator.get(Jobs)
      const latest = () => jobs.list().find(({ kind }) => kind === syncJobKind.name)
      await vi.waitUntil(() => latest()?.status !== 'running', { interval: 2 })
      const job = latest()
      if (job?.status !== 'done') throw new Error(`${job?.status} ${job?.reason}`)
      return job.result as SyncOutcome
    },
  }
}

export type TestDevice = Awaited<ReturnType<typeof testDevice>>
