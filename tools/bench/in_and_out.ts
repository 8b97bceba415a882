/*
 * Moves a generated journal into one diary twice, first the text alone and then with its photos,
 * and exports the result as Markdown and as HTML. Each job is timed by the diary's `measure`
 * method and reported beside a baseline: raw SQL inserts for the text, and command line tools for
 * the files. The order matters, since the row baseline reads the database that the first import
 * has filled, and the exports need the photos of the second.
 */
import { spawnSync } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import Database from 'better-sqlite3'
import { exportJob } from '#common/jobs/export_job.ts'
import { importJob } from '#common/jobs/import_job.ts'
import type { JobKind } from '#common/jobs/job.ts'
import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { createApi } from '#core/create_api.ts'
import { AppDb } from '#core/db/app_db.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { median, report } from './measure.ts'

/**
 * The reports name 10,000 entries and 50,000 photos in fixed text, which has to follow these
 * values.
 */
const entries = 10_000
const photosOfEach = 5
/** So small that one sees what each file costs. Of those that phones take, 2 MB and more, the disk alone sets the time. */
const photoSize = 20_000

/** Eleven years move in from another diary with 50,000 photos, and out again, beside the bare tools on the same files. */
export async function benchInAndOut(): Promise<void> {
  const disk = await mkdtemp(join(tmpdir(), 'diary-'))
  const old = join(disk, 'old')
  await writeJournal(old)
  run('zip', ['-0', '-r', '-q', join(disk, 'old.zip'), '.'], old)
  run('zip', ['-0', '-q', join(disk, 'words.zip'), 'Journal.json'], old)

  const unpacked = join(disk, 'unpacked')
  // Unpacks into a folder that doesn't exist yet, hence a single run. The sync makes the disk
  // writes part of the time.
  const bareFiles = await median(() => {
    run('unzip', ['-q', join(disk, 'old.zip'), '-d', unpacked], disk)
    run('sync', ['-f', unpacked], disk)
  }, 1)
  const diary = await openDiary(join(disk, 'diary'))
  const takeIn = (name: string) =>
    diary.measure(importJob, () => diary.api.import.start('dayOne', name, now()))
  const words = await takeIn(await diary.picked(join(disk, 'words.zip')))
  // Has to come before the entries are deleted below, because it copies the rows of the import
  // just finished.
  const bareRows = await insertedRows(join(diary.home, 'documents/db.sqlite'), join(disk, 'bare.sqlite'))
  report('taking in 10,000 entries', words.time, bareRows, 'inserting the rows')
  // Both archives hold the same entries with the same ids. Without this, the second import would
  // meet those of the first.
  diary.db.run('DELETE FROM vomo_diary_piece')
  const all = await takeIn(await diary.picked(join(disk, 'old.zip')))
  report('the same with 50,000 photos', all.time, bareFiles, 'unzip and sync')

  const images = join(diary.home, 'documents/image')
  // Copies before zipping, so the baseline reads and writes each picture twice, once for the copy
  // and once for the archive.
  const bareZip = await median(async () => {
    await cp(images, join(disk, 'copy'), { recursive: true })
    run('zip', ['-0', '-r', '-q', join(disk, 'copy.zip'), 'copy'], disk)
  }, 1)
  const wanted = {
    startDate: DayMs.of(1990, 1, 1),
    endDate: DayMs.of(2090, 1, 1),
    orderDesc: true,
    filterTagIds: [],
  }
  const markdown = await diary.measure(exportJob, () =>
    diary.api.export.startMarkdown({ ...wanted, exportFileType: 'oneMonthOneFile', flavour: 'plain' }),
  )
  report('exporting all as Markdown', markdown.time, bareZip, 'cp and zip')
  const html = await diary.measure(exportJob, () => diary.api.export.startHtml(wanted))
  report('exporting all as pages', html.time, bareZip, 'cp and zip')
  const longest = Math.max(words.longest, all.longest, markdown.longest, html.longest)
  console.log(`meanwhile a call of the page waited for ${longest.toFixed(0)} ms at most`)
  diary.db.close()
  await rm(disk, { recursive: true })
}

function run(program: string, args: readonly string[], cwd: string): void {
  // Waits for the program and blocks everything else meanwhile. Any status but 0 throws, so a
  // baseline never comes from a failed tool.
  const { status, stderr } = spawnSync(program, args, { cwd, encoding: 'utf8' })
  if (status !== 0) throw new Error(`${program}: ${stderr}`)
}

async function writeJournal(folder: string): Promise<void> {
  await mkdir(join(folder, 'photos'), { recursive: true })
  // Entry 7 has no heading, as 7 % 5 is 2. Its date is day 1 + 2.33, cut to 3 January 2015, its
  // tag is "tag 7", and its photos are 7_0 to 7_4.
  const journal = Array.from({ length: entries }, (_, day) => ({
    uuid: `${day}`,
    text: `${day % 5 ? '' : '# On the lake\n\n'}${'We went down to the lake, and nobody said a word. '.repeat(15)}`,
    creationDate: new Date(Date.UTC(2015, 0, 1 + day / 3, 4)).toISOString(),
    tags: [`tag ${day % 50}`],
    photos: Array.from({ length: photosOfEach }, (_, index) => ({ md5: `${day}_${index}`, type: 'jpeg' })),
  }))
  await writeFile(join(folder, 'Journal.json'), JSON.stringify({ entries: journal }))
  for (const { md5 } of journal.flatMap(({ photos }) => photos)) {
    await writeFile(join(folder, 'photos', `${md5}.jpeg`), randomBytes(photoSize))
  }
}

/** Each row by itself, as they come from outside, into tables like those of the diary. */
async function insertedRows(file: string, copy: string): Promise<number> {
  // Creates the file with the diary's own tables, which the statements below expect to find.
  AppDb.open(copy).close()
  const [diary, bare] = [new Database(file, { readonly: true }), new Database(copy)]
  // Lets the tables be emptied and filled without checks between them. SQLite ignores this setting
  // inside a transaction, so it comes before `insertAll`.
  bare.pragma('foreign_keys = OFF')
  const tables = ['vomo_diary_piece', 'diary_media', 'vomo_diary_piece_tag_rel'].map((name) => {
    bare.exec(`DELETE FROM ${name}`)
    // Raw rows are arrays in the order of the columns. The INSERT names no columns, so both files
    // must have the same ones in the same order.
    const rows = diary.prepare(`SELECT * FROM ${name}`).raw().all() as unknown[][]
    // The template joins the array with commas: a row of three columns gives "?,?,?". The count
    // comes from the first row.
    const places = rows[0]?.map(() => '?')
    return { rows, statement: bare.prepare(`INSERT INTO ${name} VALUES (${places})`) }
  })
  // One transaction holds all rows, so there is one commit instead of one for each row. Reading
  // the rows and preparing the statements stay outside the measured time.
  const insertAll = bare.transaction(() => {
    for (const { rows, statement } of tables) for (const row of rows) statement.run(row)
  })
  const time = await median(insertAll, 1)
  for (const each of [diary, bare]) each.close()
  return time
}

async function openDiary(home: string) {
  const locator = await setupLocator({ home, album: '' })
  const jobs = locator.get(Jobs)
  const isRunning = ({ name }: JobKind<unknown>) =>
    jobs.list().some(({ kind, status }) => kind === name && status === 'running')
  return {
    home,
    api: createApi(locator, ''),
    db: locator.get(AppDb),
    /** As an archive arrives from the page. */
    async picked(path: string): Promise<string> {
      const folder = join(home, 'tmp/picked')
      await mkdir(folder, { recursive: true })
      // The target name is fixed, so the second archive replaces the first, whose import has ended
      // by then.
      await cp(path, join(folder, 'old.zip'))
      return join(folder, 'old.zip')
    },
    async measure(kind: JobKind<unknown>, start: () => unknown) {
      const delays = monitorEventLoopDelay({ resolution: 5 })
      delays.enable()
      const begin = performance.now()
      start()
      // Looks every 5 ms, so the time can come out a few ms too long. The timer also leaves the
      // event loop free for the job.
      while (isRunning(kind)) await new Promise((resolve) => setTimeout(resolve, 5))
      const time = performance.now() - begin
      const [job] = jobs.list().filter((job) => job.kind === kind.name)
      // The loop ends for a failed job as well, and its time must not be taken for a result.
      if (job?.status !== 'done') throw new Error(JSON.stringify(job))
      return { time, longest: delays.max / 1e6 }
    },
  }
}
