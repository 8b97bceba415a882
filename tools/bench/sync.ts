/*
 * Builds a sample diary with many small photos and times two things: merging its database into an
 * empty one, and whole sync jobs between two devices that share a folder. The merge is compared
 * with a bare copy of the tables, the jobs with a copy of the picture folder. The databases of the
 * first part are closed before the devices open, since the phone works on the same file. The runs
 * build on each other: the tablet can only download what the phone has uploaded.
 */
import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import Database from 'better-sqlite3'
import { syncJobKind } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { SyncScheduler } from '#core/sync/control/sync_scheduler.ts'
import { makeSampleDiary } from '../make_sample_diary.ts'
import { medianDuration, printComparison } from './measure.ts'

/**
 * The label of the upload says 50,000 in fixed text.
 */
const photos = 50_000

/**
 * Measures the sync of two devices with eleven years of entries through a shared folder, compared with plain copies of rows and
 * files.
 */
export async function benchSync(count: number): Promise<void> {
  const disk = await mkdtemp(join(tmpdir(), 'diary-'))
  const home = join(disk, 'phone')
  await makeSampleDiary(home, { count })
  const file = join(home, 'documents/db.sqlite')
  await addPhotos(file, join(home, 'documents/image'))

  const source = AppDb.open(file)
  const empty = (name: string) => {
    const db = AppDb.open(join(disk, name))
    // Removes any entries that a new database may start with.
    db.run('DELETE FROM vomo_diary_piece')
    return db
  }
  const bare = new Database(join(disk, 'bare.sqlite'))
  // Attaching the diary's file lets one connection read from it and write to the bare one.
  bare.exec(`ATTACH '${file}' AS there`)
  const copyRows = () => {
    for (const table of [
      'vomo_diary_piece',
      'diary_media',
      'vomo_diary_comment',
      'vomo_diary_piece_tag_rel',
    ]) {
      // Makes a table without indexes or keys, so this is close to the least that copying rows can
      // cost. It works once, as the table exists afterwards.
      bare.exec(`CREATE TABLE ${table} AS SELECT * FROM there.${table}`)
    }
  }
  const bareRows = await medianDuration(copyRows, 1)
  const target = empty('merged.sqlite')
  printComparison(
    'merging everything into an empty diary',
    await medianDuration(() => target.merge(source), 1),
    bareRows,
    'copying the rows',
  )
  // The target holds everything by now, so these five runs show what it costs to find nothing new.
  printComparison(
    'merging the same again',
    await medianDuration(() => target.merge(source), 5),
    bareRows,
    'copying the rows',
  )
  for (const db of [source, target, bare]) db.close()

  await mkdir(join(disk, 'shared'))
  const phone = await openDevice(home, join(disk, 'shared'))
  const tablet = await openDevice(join(disk, 'tablet'), join(disk, 'shared'))
  const copyFiles = () => cp(join(home, 'documents/image'), join(disk, 'copy'), { recursive: true })
  const bareFiles = await medianDuration(copyFiles, 1)
  await measureRun('uploading 50,000 photos', phone, bareFiles)
  await measureRun('downloading them', tablet, bareFiles)
  await measureRun('a sync without changes', phone, bareFiles)
  await measureRun('another sync without changes', phone, bareFiles)
  await rm(disk, { recursive: true, maxRetries: 5 })
}

async function addPhotos(file: string, folder: string): Promise<void> {
  const db = AppDb.open(file)
  const rows = db.all<{ id: string }>('SELECT id FROM vomo_diary_piece')
  // Counts the media that the sample has already, so that the total comes to 50,000. If there are
  // more, the list below is empty.
  const known = db.get<{ count: number }>('SELECT count(*) AS count FROM diary_media')?.count ?? 0
  await mkdir(folder, { recursive: true })
  // Deals the photos out to the entries in turn: with 4,000 entries, the first one gets the photos
  // 0, 4000, 8000 and so on. The size of 5 is the length of the text written to each file.
  const medias = Array.from({ length: photos - known }, (_, index) => ({
    ...{ name: '', path: `${index}.jpg`, diary: rows[index % rows.length]?.id ?? '', mediaType: 0, size: 5 },
    ...{ position: 0, extra: '', createTime: 0, updateTime: 0 },
  }))
  db.add({ medias } as never)
  db.close()
  for (const { path } of medias) await writeFile(join(folder, path), 'photo')
}

async function openDevice(home: string, folder: string) {
  const locator = await setupLocator({ home, album: '' })
  locator.get(ThisDeviceFacts).initDeviceInfo()
  // The last five letters of the folder tell the devices apart: "phone" and "ablet".
  const preference = SyncPreference.of({ deviceName: home.slice(-5), localSync: true, localSyncDir: folder })
  locator.get(KeyValueStore).put('sync_preference', SyncPreference.toJsonText(preference))
  return locator
}

async function measureRun(what: string, device: Awaited<ReturnType<typeof openDevice>>, bare: number) {
  const delay = monitorEventLoopDelay({ resolution: 5 })
  delay.enable()
  const start = performance.now()
  // The job must be listed as running once this returns, or the loop below ends at once.
  device.get(SyncScheduler).start('sync', 'local', false)
  const job = () =>
    device
      .get(Jobs)
      .list()
      .find(({ kind }) => kind === syncJobKind.name)
  while (job()?.status === 'running') await new Promise((resolve) => setTimeout(resolve, 5))
  printComparison(what, performance.now() - start, bare, 'copying the files')
  // A failed job doesn't throw here, so its status and result are printed beside the time. The
  // time means something only if the job succeeded.
  console.log(
    `  longest pause: ${(delay.max / 1e6).toFixed(0)} ms`,
    job()?.status,
    JSON.stringify(job()?.result),
  )
}
