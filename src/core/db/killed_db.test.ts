/*
 * Checks that a database write survives when its process is killed right after it or during the
 * next one. The `worker` source is built into a program that writes endlessly and prints the
 * number of each finished write. `killRepeatedly` starts it, kills it and lets a callback inspect
 * what is on disk. The number that the callback returns decides where the next round continues, so
 * numbers in the database grow across rounds.
 */
import { spawn } from 'node:child_process'
import { mkdir, readdir, rm, symlink, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, test } from 'vitest'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTemplate } from '#common/tables/template_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { AppDb } from './app_db.ts'

/** Program that repeats one kind of database write until it is killed, and prints a number after each write. */
const worker = `
import { AppDb } from ${JSON.stringify(join(import.meta.dirname, 'app_db.ts'))}
import { Diary } from ${JSON.stringify(join(import.meta.dirname, '../../common/records/entries/diary.ts'))}
import { DiaryMedia } from ${JSON.stringify(join(import.meta.dirname, '../../common/records/media/diary_media.ts'))}

const entry = (id, n) => ({
  id, event: String(n), thought: '', image: '', date: 0, time: 0, mood: '', weather: '', location: '', blur: false,
  star: 0, wordCount: 0, imageCount: 0, createTime: 0, updateTime: n,
})
const media = (path, n) => ({
  name: '', path, mediaType: 0, diary: 'a', size: 0, position: 0, extra: '', createTime: 0, updateTime: n,
})
const rows = (make) => Array.from({ length: 300 }, (_, i) => make(String(i)))

const [, , work, folder, from] = process.argv
const db = work === 'create' ? undefined : AppDb.open(folder + '/db.sqlite')
for (let n = Number(from); ; n++) {
  if (work === 'create') AppDb.open(folder + '/' + n + '.sqlite').close()
  if (work === 'save') {
    const medias = [DiaryMedia.of({ name: '', path: String(n), mediaType: 'image' })]
    db.diaryPieceDao.saveDiary(Diary.of({ ...entry('a', n), medias }), null)
  }
  if (work === 'merge') {
    db.add({
      diaries: rows((id) => entry(id, n)),
      medias: rows((path) => media(path, n)),
      comments: rows((id) => ({ id, comment: '', diary: id, createTime: 0, updateTime: n })),
    })
  }
  process.stdout.write(n + '\\n')
}
`

test('keeps every finished write when the process is killed', async () => {
  const folder = await testFolder()
  // The built program lies in a temporary folder, and Node.js looks for packages in `node_modules`
  // folders above it.
  await symlink(join(import.meta.dirname, '../../../node_modules'), join(folder, 'node_modules'))
  await writeFile(join(folder, 'worker.ts'), worker)
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      ssr: join(folder, 'worker.ts'),
      outDir: join(folder, 'built'),
      rolldownOptions: { output: { entryFileNames: 'worker.mjs' } },
    },
  })
  const program = join(folder, 'built/worker.mjs')
  // The three kinds of work can run at the same time because each has a folder of its own.
  await Promise.all([
    killRepeatedly(program, 'create', async (home) => {
      for (const file of await readdir(home)) {
        // A killed process can leave other files of SQLite here, such as a WAL, which belong to a
        // database and aren't opened themselves.
        if (!file.endsWith('.sqlite')) continue
        const db = AppDb.open(join(home, file))
        const counts = [diaryPiece, diaryTheme, diaryTemplate].map((table) => db.rows(table).length)
        // This also holds for a file whose creation was interrupted: opening it again must
        // complete the initial rows.
        expect(counts).toEqual([3, 9, 6])
        db.close()
        await rm(join(home, file))
      }
      return 0
    }),
    killRepeatedly(program, 'save', (home) => {
      const db = AppDb.open(join(home, 'db.sqlite'))
      const saved = Number(db.row(diaryPiece, 'WHERE id = ?', 'a')?.event)
      // Each save brings a media with a new path, and numbers start at 0. If the last saved number
      // is 41, there must be 42 rows.
      expect(db.rows(diaryMediaTable)).toHaveLength(saved + 1)
      db.close()
      return saved
    }),
    killRepeatedly(program, 'merge', (home) => {
      const db = AppDb.open(join(home, 'db.sqlite'))
      const rows = [
        ...db.rows(diaryPiece, "WHERE id NOT LIKE 'calvorin%'"),
        ...db.rows(diaryMediaTable),
        ...db.rows(diaryComment),
      ]
      // A merge writes 300 entries, 300 media and 300 comments. The entries that a new database
      // starts with are left out above.
      expect(rows).toHaveLength(900)
      const merged = new Set(rows.map(({ updateTime }) => Number(updateTime)))
      // Every row carries the number of its merge as update time, so two different times would
      // reveal a merge that was stored only in part.
      expect(merged.size).toBe(1)
      db.close()
      return [...merged][0] ?? 0
    }),
  ])
})

/**
 * Starts a program that writes to a database, and kills it, several times. `check` verifies the database after each kill, and
 * returns the number of the last write in it.
 */
async function killRepeatedly(
  program: string,
  work: string,
  check: (home: string) => number | Promise<number>,
): Promise<void> {
  const home = join(program, '../..', work)
  await mkdir(home)
  let next = 0
  for (let round = 0; round < 8; round++) {
    const core = spawn(process.execPath, [program, work, home, String(next)], {
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    let output = ''
    core.stdout.on('data', (data) => {
      // Kills the process at a random moment after its first finished write.
      if (output === '') setTimeout(() => core.kill('SIGKILL'), Math.random() * 30)
      output += data
    })
    // Unlike `exit`, `close` comes after the output has ended, so `output` then holds everything
    // the process printed.
    await new Promise((resolve) => core.once('close', resolve))
    const found = await check(home)
    // The database may be ahead of the output, if the kill came between a write and its print: 42
    // stored and 41 printed is fine, 40 stored is a lost write.
    if (work !== 'create') expect(found).toBeGreaterThanOrEqual(Number(output.trim().split('\n').at(-1)))
    // Continuing right after the stored number leaves no gap and repeats none, which the media
    // count of `save` relies on.
    next = found + 1
  }
}
