/*
 * Opens files that other app versions, other programs or an interrupted upgrade could have left,
 * and checks that no content gets lost. A test prepares a file with `writeOlderDatabase`, raw
 * statements or an earlier `AppDb`, closes it, and then reads rows back through `AppDb.open`,
 * which has to bring the file to the current schema. Some expectations depend on the version and
 * mirror thresholds of the migration, such as 14 for the default themes, so both must change
 * together.
 */
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { diaryTemplate } from '#common/tables/template_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { AppDb } from './app_db.ts'
import { rowOf } from './test_diary.ts'
import { writeOlderDatabase } from './test_older_database.ts'

/**
 * Runs from 6 to 27, both included, which makes 22 versions. The current one, 28, needs no
 * upgrade.
 */
const versions = Array.from({ length: 27 - 6 + 1 }, (_, i) => 6 + i)

test.each(versions)('upgrades a diary of version %i without loss', async (version) => {
  const path = join(await testFolder(), 'db.sqlite')
  writeOlderDatabase(path, version)
  let upgrades = 0
  const db = AppDb.open(path, () => upgrades++)

  expect(upgrades).toBe(1)
  expect(db.get('PRAGMA user_version')).toEqual({ user_version: 28 })
  // Reads whole rows of each table, which fails if the migration hasn't added a column.
  for (const table of allSchemaEntities) db.rows(table)
  expect(db.row(diaryPiece, 'WHERE id = ?', 'old')).toMatchObject({
    event: '[{"insert":"It\'s snowing\\n"}]',
    mood: '😎',
    star: 0,
    extra: '',
    updateTime: 2000,
  })
  expect(db.rows(diaryPiece)).toHaveLength(3)
  expect(db.rows(diaryTag)).toMatchObject([{ id: 'winter', tag: '冬天', parentTagId: null, archived: false }])
  expect(db.rows(diaryPieceTagRel)).toMatchObject([{ pieceId: 'old', tagId: 'winter' }])

  // SQLite sorts NULL below any text, so `diary DESC` puts the photo of the comment last. This
  // lets `slice(0, 2)` drop it for versions below 17.
  const photos = () => db.rows(diaryMediaTable, 'WHERE deleted = 0 ORDER BY diary DESC, position')
  const expected = [
    { name: 'a.jpg', path: 'image/a.jpg', diary: 'old', comment: null, position: 1, createTime: 1000 },
    { name: 'b.jpg', path: '/image/b.jpg', diary: 'old', comment: null, position: 3, updateTime: 1000 },
    { name: 'd.jpg', path: 'image/d.jpg', diary: null, comment: 'remark', position: 1, createTime: 5000 },
  ]
  expect(photos()).toMatchObject(version < 17 ? expected.slice(0, 2) : expected)
  expect(db.rows(diaryComment)).toHaveLength(version < 17 ? 0 : 2)

  expect(db.rows(diaryTheme)).toHaveLength(version < 14 ? 9 : 1)
  // Versions 11 to 13 are below 14 and get the default templates too, yet 'My songs' must stay:
  // adding the defaults mustn't overwrite a template that the file already has.
  const songs = db.row(diaryTemplate, 'WHERE id = ?', 'template_Song medley')
  expect(songs?.title).toBe(version < 11 ? '歌曲串烧' : 'My songs')
  db.close()
})

// Database versions from 22 on have moved the photos of most entries into a table, but not those of entries in the recycle bin
// and of the oldest entries.
test.each([13, 22, 28])(
  'restores an entry of version %i with its photos, and takes none from other entries',
  async (version) => {
    const path = join(await testFolder(), 'db.sqlite')
    writeOlderDatabase(path, version)
    const db = AppDb.open(path)
    db.diaryPieceDao.markDiariesDeleted(['binned'], false, 9000 as Instant)
    const photos = db.rows(diaryMediaTable, 'WHERE deleted = 0 AND diary IS NOT NULL ORDER BY path')
    // 'image/a.jpg' already belongs to 'old', so the restored entry gets 'image/a_binned-1.jpg'
    // instead of taking that row. 'image/b.jpg' and '/image/b.jpg' differ by the slash, count as
    // two paths and need no new name.
    expect(photos.map(({ path, diary }) => [path, diary])).toEqual([
      ['/image/b.jpg', 'old'],
      ['image/a.jpg', 'old'],
      ['image/a_binned-1.jpg', 'binned'],
      ['image/b.jpg', 'binned'],
      ['image/c.jpg', 'binned'],
    ])
    db.close()
  },
)

test('upgrades a file without column constraints, and keeps all its web pictures', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  writeOlderDatabase(path, 7)
  const older = new AppDb(path)
  // `CREATE TABLE AS SELECT` copies columns and rows, but no primary key, NOT NULL or default.
  // Only so can mood and star become NULL below. Each of the 3 entries lists the same picture
  // twice, which must give 6 pictures; the trailing comma adds none.
  for (const statement of [
    'CREATE TABLE lax AS SELECT * FROM vomo_diary_piece',
    'DROP TABLE vomo_diary_piece',
    'ALTER TABLE lax RENAME TO vomo_diary_piece',
    "UPDATE vomo_diary_piece SET deleted = 0, image = 'https://a.example/sea.jpg,https://a.example/sea.jpg,'",
    "UPDATE vomo_diary_piece SET event = CAST(event AS BLOB), mood = NULL, star = NULL WHERE id = 'old'",
  ]) {
    older.run(statement)
  }
  older.close()

  const db = AppDb.open(path)
  const diaries = db.diaryPieceDao.findDiaries({ keyword: 'snowing' })
  expect(diaries).toMatchObject([{ id: 'old', mood: '', star: 0 }])
  const pictures = db.diaryPieceDao.getDiaries().flatMap(({ medias }) => medias.map(({ path }) => path))
  expect(pictures).toHaveLength(6)
  expect(pictures.every((picture) => picture.startsWith('https://a.example/sea.jpg'))).toBe(true)
  db.close()
})

test('keeps photos that an earlier version has added to an upgraded file', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  const write = (work: (db: AppDb) => void) => {
    const db = AppDb.open(path)
    work(db)
    db.close()
  }
  write((db) => db.add({ diaries: [rowOf.diary('a')], medias: [rowOf.media('old.jpg', { diary: 'a' })] }))
  const older = new AppDb(path)
  older.insert(diaryPiece, rowOf.diary('b', { image: 'old.jpg,new.jpg' }))
  // The lower number alone makes the file count as older, because the first open has already
  // created the indexes. The next open then has to turn the image list of 'b' into rows.
  older.run('PRAGMA user_version = 17')
  older.close()
  // The first round upgrades the file, the second opens it at version 28 and must find the same
  // paths, not further copies.
  for (const _ of ['first', 'second']) {
    write((db) => {
      const diaries = db.diaryPieceDao.queryDiariesByIds(['a', 'b'])
      const photos = diaries.map(({ id, medias }) => [id, ...medias.map((media) => media.path)])
      expect(photos).toEqual([
        ['a', 'old.jpg'],
        ['b', 'old_b-1.jpg', 'new.jpg'],
      ])
    })
  }
})

test('gives photos without a time the one of their entry or comment, in order', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  const before = AppDb.open(path)
  const [noon, evening, unknown] = [1000, 2000, 0] as Instant[]
  before.add({
    diaries: [rowOf.diary('a', { createTime: noon })],
    comments: [rowOf.comment('c', 'a', { createTime: evening })],
    medias: [
      rowOf.media('first.jpg', { diary: 'a', createTime: unknown, position: 0 }),
      rowOf.media('second.jpg', { diary: 'a', createTime: unknown, position: 1 }),
      rowOf.media('said.jpg', { comment: 'c', createTime: unknown }),
      rowOf.media('known.jpg', { diary: 'a', createTime: 7 as Instant, position: 2 }),
    ],
  })
  before.close()
  // The file is at the current version and has its indexes, so the steps for older files are
  // skipped, but missing times are still set: creation time of the owner plus position, here 1000
  // + 0 and 1000 + 1. A time other than 0, like 7, stays.
  const db = AppDb.open(path)
  const times = db.all('SELECT path, create_time AS time FROM diary_media ORDER BY time')
  expect(times.map((row) => Object.values(Object(row)))).toEqual([
    ['known.jpg', 7],
    ['first.jpg', 1000],
    ['second.jpg', 1001],
    ['said.jpg', 2000],
  ])
  db.close()
})

test('keeps unknown columns of a newer version', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  writeOlderDatabase(path, 31)
  const newer = new AppDb(path)
  newer.run("ALTER TABLE vomo_diary_piece ADD COLUMN scent TEXT DEFAULT 'pine'")
  newer.close()
  const db = AppDb.open(path)
  // The number goes down from 31 to 28, but the additional column survives, since the upgrade only
  // adds columns.
  expect(db.get('PRAGMA user_version')).toEqual({ user_version: 28 })
  expect(db.get("SELECT scent FROM vomo_diary_piece WHERE id = 'old'")).toEqual({ scent: 'pine' })
  expect(db.rows(diaryTheme)).toHaveLength(1)
  db.close()
})

test('adds a column that an interrupted upgrade has left out', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  writeOlderDatabase(path, 27)
  const older = new AppDb(path)
  // The number now claims a finished upgrade while the columns are still those of 27. They are
  // found missing only because the migration compares columns whatever the version is.
  older.run('PRAGMA user_version = 28')
  older.close()
  const db = AppDb.open(path)
  expect(db.rows(diaryPiece)).toHaveLength(3)
  db.close()
})
