import { copyFile } from 'node:fs/promises'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, test } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate } from 'yjs'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'

/** Creates another device's database, and changes it with plain SQL instead of the app. */
async function createManipulatedFile(
  rows: Parameters<typeof testDiary>[0],
  change: (file: Database.Database) => void,
) {
  const path = join(await testFolder(), 'theirs.sqlite')
  await (await testDiary(rows)).backupTo(path)
  const file = new Database(path)
  change(file)
  file.close()
  return path
}

async function mergeFile(here: AppDb, path: string): Promise<void> {
  const copy = `${path}.copy`
  await copyFile(path, copy)
  const other = await AppDb.openCopy(copy)
  await here.merge(other).finally(() => other.close())
}

const invalidTimes = [8_640_000_000_000_001n, 9_223_372_036_854_775_807n, -9_223_372_036_854_775_807n]

test('resets invalid times of a snapshot, so that later edits still win', async () => {
  const rows = { diaries: [rowOf.diary('a'), rowOf.diary('ours')], comments: [rowOf.comment('c', 'a')] }
  for (const time of invalidTimes) {
    const phone = await testDiary({ diaries: [rowOf.diary('ours', { event: bodyOf('Lake') })] })
    const path = await createManipulatedFile(rows, (file) => {
      for (const column of ['time', 'date', 'create_time', 'update_time']) {
        file.prepare(`UPDATE vomo_diary_piece SET ${column} = ?`).run(time)
      }
      file.prepare('UPDATE vomo_diary_comment SET create_time = ?').run(time)
    })
    await mergeFile(phone, path)
    const [entry, comment] = [phone.row(diaryPiece, "WHERE id = 'a'"), phone.row(diaryComment, '')]
    for (const known of [entry?.time, entry?.date, entry?.createTime, comment?.createTime]) {
      expect(new Date(known ?? Number.NaN).toISOString()).toBe('1970-01-01T00:00:00.000Z')
    }
    const opened = phone.diaryPieceDao.queryDiaryById('ours') as Diary
    phone.diaryPieceDao.saveDiary({ ...opened, event: bodyOf('Lake at dusk') }, opened)
    await mergeFile(phone, path)
    expect(phone.diaryPieceDao.queryDiaryById('ours')?.event).toBe(bodyOf('Lake at dusk'))
  }
})

test('drops rows that can’t be repaired, and resets invalid values in all others', async () => {
  const names = ['a.jpg', 'image/b.jpg', '/image/c.jpg', 'https://a.example/d.jpg']
  const invalidPaths = [
    '/etc/passwd',
    '../x.jpg',
    'image/../../x.jpg',
    'a\0.jpg',
    `${'长'.repeat(90)}.jpg`,
    '..',
    '',
    'x/'.repeat(3000),
  ]
  const path = await createManipulatedFile(
    {
      diaries: [rowOf.diary('a', { event: bodyOf('Rain') })],
      medias: [...names, ...invalidPaths].map((name) => rowOf.media(name, { diary: 'a' })),
      comments: [rowOf.comment('c', 'a', { comment: 'So\0 cold' })],
    },
    (file) => {
      file.exec(`UPDATE vomo_diary_piece SET mood = x'63616c6d', star = 9e999, word_count = 'many', extra = 7;
        UPDATE diary_media SET thumbnail_path = '/etc/hostname', size = 9e18;
        INSERT INTO diary_known_text VALUES ('a', x'00', 'never', '{');
        INSERT INTO diary_entry_history VALUES ('a', 'no history', 5)`)
      file.pragma('ignore_check_constraints = ON')
      file.exec("UPDATE vomo_diary_piece SET blur = 'yes', is_capsule = 7")
    },
  )
  const phone = await testDiary()
  await mergeFile(phone, path)
  expect(phone.row(diaryPiece, '')).toMatchObject({
    event: bodyOf('Rain'),
    mood: 'calm',
    star: 0,
    wordCount: 0,
    extra: '7',
    blur: false,
    isCapsule: true,
  })
  const medias = phone.rows(diaryMediaTable, 'ORDER BY rowid')
  expect(medias.map((media) => media.path)).toEqual(names)
  expect(new Set(medias.map(({ thumbnailPath, size }) => `${thumbnailPath} ${size}`))).toEqual(
    new Set(['null 0']),
  )
  expect(phone.row(diaryComment, '')?.comment).toBe('So cold')
})

test.each([
  ['a view', 'DROP TABLE vomo_diary_theme; CREATE VIEW vomo_diary_theme AS SELECT 1 AS id'],
  ['a trigger', 'CREATE TRIGGER t AFTER DELETE ON diary_known_text BEGIN SELECT 1; END'],
  ['a virtual table', 'CREATE VIRTUAL TABLE t USING fts5 (words)'],
  ['a generated column', 'CREATE TABLE t (a, b AS (hex(a)))'],
  ['a calculated default value', 'CREATE TABLE t (a DEFAULT (hex(5)))'],
  ['an index on an expression', 'CREATE INDEX t ON vomo_diary_piece (hex(event))'],
  ['an index with a condition', 'CREATE INDEX t ON vomo_diary_piece (event) WHERE event > 5'],
  [
    'a disguised virtual table',
    `PRAGMA writable_schema = ON;
     INSERT INTO sqlite_schema VALUES ('table', 't', 't', 0, 'CREATE/**/VIRTUAL TABLE t USING fts5 (words)')`,
  ],
])('refuses a snapshot with %s', async (_, sql) => {
  const path = await createManipulatedFile({}, (file) => file.unsafeMode().exec(sql))
  await expect(AppDb.openCopy(path)).rejects.toThrow('contains code')
})

test.each<[string, Readonly<Record<string, unknown>>]>([
  ['another id', { id: 'stolen' }],
  ['a text', { event: bodyOf('Put into your mouth') }],
  ['an object as mood', { mood: { a: 1 } }],
  ['a list as date', { date: [1] }],
  ['a time that is too late', { time: 9e18 }],
  ['a deletion', { deleted: 1 }],
  ['unknown fields', { toString: 5, '"; DROP TABLE vomo_diary_piece; --': 1 }],
])('ignores %s among the properties in a history', async (_, facts) => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
  const [phone, tablet] = [await testDiary({ diaries }), await testDiary({ diaries })]
  const write = (db: AppDb, values: Partial<Diary>) => {
    const opened = db.diaryPieceDao.queryDiaryById('a') as Diary
    db.diaryPieceDao.saveDiary({ ...opened, ...values }, opened)
  }
  write(tablet, { event: bodyOf('Lake with a heron'), weather: 'rain' })
  await (await testDiary()).merge(tablet)
  const kept = tablet.get<{ history: Uint8Array }>('SELECT history FROM diary_entry_history')?.history
  const doc = new Doc()
  applyUpdate(doc, kept ?? new Uint8Array())
  for (const [name, value] of Object.entries(facts)) doc.getMap('facts').set(name, value)
  tablet.run('UPDATE diary_entry_history SET history = ?', encodeStateAsUpdate(doc))
  write(phone, { event: bodyOf('The Lake'), mood: 'calm' })
  await phone.merge(tablet)
  expect(phone.rows(diaryPiece)).toMatchObject([
    {
      id: 'a',
      event: bodyOf('The Lake with a heron'),
      mood: 'calm',
      weather: 'rain',
      time: diaries[0]?.time,
      deleted: false,
    },
  ])
})
