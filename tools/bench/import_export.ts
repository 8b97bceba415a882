/*
 * Times imports and exports of a generated archive against plain tools on the same data, and
 * prints each time as a multiple of its baseline. Everything lives in one temporary folder: the
 * archives are made first, then the baselines are taken from them, and the exports read the diary
 * that the import with photos has filled. Each job goes through the `measure` method of an opened
 * diary, which waits for its end and notes the longest pause of the event loop.
 */
import { spawnSync } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import { groupBy } from '#common/collections/group_by.ts'
import { exportJobKind } from '#common/jobs/export_job.ts'
import { importJobKind } from '#common/jobs/import_job.ts'
import type { JobKind } from '#common/jobs/job.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { createApi } from '#core/create_api.ts'
import { AppDb } from '#core/db/app_db.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { medianDuration, medianOf, printComparison } from './measure.ts'

/**
 * The printed labels have 10,000 and 50,000 as fixed text, so they must change along with these
 * two numbers.
 */
const entries = 10_000
const photosPerEntry = 5
/**
 * Size of each photo in bytes. It is small, so that the cost of each file is visible. With real photos of 2 MB and more, only
 * the speed of the disk would count.
 */
const photoSize = 20_000

/** Measures the import and export of eleven years with 50,000 photos, compared with zip, unzip and cp on the same files. */
export async function benchImportExport(): Promise<void> {
  const disk = await mkdtemp(join(tmpdir(), 'diary-'))
  const old = join(disk, 'old')
  await writeDayOneFolder(old)
  // With -0 the files are stored uncompressed. Running inside the folder puts Journal.json at the
  // root of the archive.
  run('zip', ['-0', '-r', '-q', join(disk, 'old.zip'), '.'], old)
  run('zip', ['-0', '-q', join(disk, 'words.zip'), 'Journal.json'], old)

  const unpacked = join(disk, 'unpacked')
  // Runs once, because a second unzip would meet the files of the first. The sync counts the time
  // until the files have reached the disk.
  const bareFiles = await medianDuration(() => {
    run('unzip', ['-q', join(disk, 'old.zip'), '-d', unpacked], disk)
    run('sync', ['-f', unpacked], disk)
  }, 1)
  const newDiary = async () => openDiary(await mkdtemp(join(disk, 'diary-')))
  const importArchive = async (name: string, into?: OpenDiary) => {
    const diary = into ?? (await newDiary())
    // The copy is made before the clock starts, so the time covers only the job.
    const old = await diary.picked(join(disk, name))
    const taken = await diary.measure(importJobKind, () => diary.api.import.start('dayOne', old, now()))
    return { diary, ...taken }
  }
  // The time of this import goes into no figure: the loop replaces it with later runs.
  let textOnly = await importArchive('words.zip')
  const [taken, bare]: [number[], number[]] = [[], []]
  // Imports and plain inserts alternate, because each run is faster than the one before.
  for (let round = 0; round < 5; round++) {
    textOnly = await importArchive('words.zip')
    taken.push(textOnly.time)
    // Both sides of a round start with a new diary, and the plain insert takes its rows from the
    // import just made.
    bare.push(await timeRowInserts(textOnly.diary.db, (await newDiary()).db))
  }
  const rows = 'inserting their rows'
  printComparison('importing 10,000 entries', medianOf(taken), medianOf(bare), rows)
  // Goes into the diary that the last round filled, so its entries are there already, and the time
  // of that round is the baseline.
  const again = await importArchive('words.zip', textOnly.diary)
  printComparison('importing them again', again.time, textOnly.time, 'the first import')
  const all = await importArchive('old.zip')
  printComparison('importing them with 50,000 photos', all.time, bareFiles, 'unzip and sync')

  const { diary } = all
  const images = join(diary.home, 'documents/image')
  const bareZip = await medianDuration(async () => {
    await cp(images, join(disk, 'copy'), { recursive: true })
    run('zip', ['-0', '-r', '-q', join(disk, 'copy.zip'), 'copy'], disk)
  }, 1)
  const wanted = {
    startDate: CalendarDay.of(1990, 1, 1),
    endDate: CalendarDay.of(2090, 1, 1),
    orderDesc: true,
    filterTagIds: [],
  }
  const markdown = await diary.measure(exportJobKind, () =>
    diary.api.export.startMarkdown({ ...wanted, exportFileType: 'oneMonthOneFile', flavour: 'plain' }),
  )
  printComparison('exporting all as Markdown', markdown.time, bareZip, 'cp and zip')
  const html = await diary.measure(exportJobKind, () => diary.api.export.startHtml(wanted))
  printComparison('exporting all as HTML', html.time, bareZip, 'cp and zip')
  const longest = Math.max(textOnly.longest, all.longest, markdown.longest, html.longest)
  console.log(`longest pause for the page meanwhile: ${longest.toFixed(0)} ms`)
  diary.db.close()
  await rm(disk, { recursive: true, maxRetries: 5 })
}

function run(program: string, args: readonly string[], cwd: string): void {
  // Blocks until the program ends, so a clock around it covers the whole run. A program ended by a
  // signal has the status null, which throws too.
  const { status, stderr } = spawnSync(program, args, { cwd, encoding: 'utf8' })
  if (status !== 0) throw new Error(`${program}: ${stderr}`)
}

async function writeDayOneFolder(folder: string): Promise<void> {
  await mkdir(join(folder, 'photos'), { recursive: true })
  // Date.UTC drops fractions of a day, so three entries in a row share a date. Entry 10 gets day 1
  // + 3.33, which is 4 January 2015 at 04:00 UTC, a heading because 10 % 5 is 0, the tag "tag 10"
  // and the photos 10_0 to 10_4.
  const journal = Array.from({ length: entries }, (_, day) => ({
    uuid: `${day}`,
    text: `${day % 5 ? '' : '# On the lake\n\n'}${'We went down to the lake, and nobody said a word. '.repeat(15)}`,
    creationDate: new Date(Date.UTC(2015, 0, 1 + day / 3, 4)).toISOString(),
    tags: [`tag ${day % 50}`],
    photos: Array.from({ length: photosPerEntry }, (_, index) => ({ md5: `${day}_${index}`, type: 'jpeg' })),
  }))
  await writeFile(join(folder, 'Journal.json'), JSON.stringify({ entries: journal }))
  // The md5 is just a name that ties an entry to its file, not a checksum of the random bytes.
  for (const { md5 } of journal.flatMap(({ photos }) => photos)) {
    await writeFile(join(folder, 'photos', `${md5}.jpeg`), randomBytes(photoSize))
  }
}

/** Returns the time in ms for inserting only the database rows, in parts small enough not to block the core. */
async function timeRowInserts(from: AppDb, target: AppDb): Promise<number> {
  const diaries = from.rows(diaryPiece)
  const medias = groupBy(from.rows(diaryMediaTable), ({ diary }) => diary)
  const rels = groupBy(from.rows(diaryPieceTagRel), ({ pieceId }) => pieceId)
  const takeAll = () => {
    // 10,000 entries make 25 parts. Each part carries the media and tag links of its own entries,
    // and an entry without them adds nothing.
    for (let start = 0; start < diaries.length; start += 400) {
      const some = diaries.slice(start, start + 400)
      const of = <Row>(rows: ReadonlyMap<string | null, Row[]>) =>
        some.flatMap(({ id }) => rows.get(id) ?? [])
      target.add({ diaries: some, medias: of(medias), rels: of(rels) })
    }
  }
  return medianDuration(takeAll, 1)
}

type OpenDiary = Awaited<ReturnType<typeof openDiary>>

async function openDiary(home: string) {
  const locator = await setupLocator({ home, album: '' })
  const jobs = locator.get(Jobs)
  const isRunning = ({ name }: JobKind<unknown>) =>
    jobs.list().some(({ kind, status }) => kind === name && status === 'running')
  return {
    home,
    api: createApi(locator, ''),
    db: locator.get(AppDb),
    /** Copies an archive to the folder for uploaded files, and returns its path. */
    async picked(path: string): Promise<string> {
      const folder = join(home, 'tmp/picked')
      await mkdir(folder, { recursive: true })
      await cp(path, join(folder, 'old.zip'))
      return join(folder, 'old.zip')
    },
    async measure(kind: JobKind<unknown>, start: () => unknown) {
      const delays = monitorEventLoopDelay({ resolution: 5 })
      delays.enable()
      const begin = performance.now()
      // Isn't awaited, so the job must be listed as running when this returns. Otherwise the loop
      // below ends at once.
      start()
      while (isRunning(kind)) await new Promise((resolve) => setTimeout(resolve, 5))
      const time = performance.now() - begin
      const [job] = jobs.list().filter((job) => job.kind === kind.name)
      if (job?.status !== 'done') throw new Error(JSON.stringify(job))
      // The histogram counts in nanoseconds: a maximum of 12,000,000 becomes 12 ms.
      return { time, longest: delays.max / 1e6 }
    },
  }
}
