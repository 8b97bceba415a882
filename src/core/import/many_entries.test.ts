/*
 * Imports the same 850 generated entries on two devices, once from archives with a single text
 * file and once from archives split into nine, and expects equal rows in both databases. The
 * generators derive each entry from its number alone, so the way the numbers are split can't
 * change the content. During the first import on each device a timer keeps writing to the same
 * database, and none of these writes may be lost.
 */
import { expect, test } from 'vitest'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { type Files, openImportDevice } from './test_import.ts'

const count = 850
/** An archive with one text file, which has enough entries to be written in the worker thread. */
const oneFile = [count]
/**
 * Nine times 100 exceeds 850, so `archive` cuts the last file to the 50 entries from 800 to 849.
 */
const manyFiles = Array.from({ length: 9 }, () => 100)

/** An archive of several text files, each with some of the entries. */
function archive(
  lengths: readonly number[],
  textOf: (from: number, to: number) => Files[string],
  ending: string,
): Files {
  let from = 0
  const texts = lengths.map((length, index) => {
    const to = Math.min(count, from + length)
    const text = textOf(from, to)
    from = to
    return [`export_${index}${ending}`, text]
  })
  return Object.fromEntries(texts)
}

const numbers = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index)

/**
 * Day 0 and days past the end of January roll over into the neighbouring months, so each entry
 * gets a date of its own. Odd entries also name a photo that the archive lacks.
 */
const dayOne = (from: number, to: number) =>
  JSON.stringify({
    entries: numbers(from, to).map((at) => ({
      uuid: `${at}`,
      text: `entry ${at}`,
      creationDate: new Date(Date.UTC(2015, 0, at, 4)).toISOString(),
      tags: [`tag ${at % 7}`, 'sea'],
      // Entries 500 and 501 have the same photo.
      photos: [
        { md5: at === 501 ? '500' : `${at}`, type: 'jpg' },
        ...(at % 2 ? [{ md5: `lost ${at}`, type: 'jpg' }] : []),
      ],
    })),
  })

const nian = (from: number, to: number) =>
  [
    'nian',
    ...numbers(from, to).flatMap((at) => [
      '***',
      `>${new Date(Date.UTC(2015, 0, at, 4)).toISOString().slice(0, 19).replace('T', ' ')}`,
      `entry ${at}`,
      ...(at % 3 ? [] : [`回应于:2019-05-22 10:00:00 ${at}`, `yes ${at}`]),
    ]),
    '***',
  ].join('\n')

/** Returns all database rows that an import writes, without their times. */
function rowsOf(db: AppDb) {
  // Sorting the rows as text makes their order irrelevant. The times are zeroed because the two
  // devices import at different moments.
  const withoutTimes = (rows: readonly object[]) =>
    rows
      .map((row) => ({ ...row, createTime: 0, updateTime: 0 }))
      .map((row) => JSON.stringify(row))
      .sort()
  const imported = db.all<{ changes: string }>('SELECT changes FROM diary_imported')
  return {
    diaries: withoutTimes(db.rows(diaryPiece)),
    medias: withoutTimes(db.rows(diaryMediaTable)),
    comments: withoutTimes(db.rows(diaryComment)),
    rels: withoutTimes(db.rows(diaryPieceTagRel)),
    changes: imported.flatMap(({ changes }) => JSON.parse(changes)),
  }
}

test('imports many entries exactly like few ones, and keeps what is written meanwhile', async () => {
  const photos = Object.fromEntries(numbers(0, count).map((at) => [`photos/${at}.jpg`, `photo ${at}`]))
  const [withThread, withoutThread] = [await openImportDevice(), await openImportDevice()]
  for (const [home, lengths] of [
    [withThread, oneFile],
    [withoutThread, manyFiles],
  ] as const) {
    await home.startImport('dayOne', 'a.zip', { ...archive(lengths, dayOne, '.json'), ...photos })
    let saves = 0
    const writer = setInterval(() => home.db.run('INSERT INTO diary_writer VALUES (?)', saves++), 1)
    // The timer can't fire before the next `await`, so the table exists by its first insert.
    home.db.run('CREATE TABLE diary_writer (save INTEGER)')
    await home.waitForImport()
    clearInterval(writer)
    expect(home.db.get('SELECT count(*) AS saves FROM diary_writer')).toEqual({ saves })
    await home.importFile('nian', 'b.zip', archive(lengths, nian, '.md'))
  }
  const rows = rowsOf(withThread.db)
  expect(rows).toEqual(rowsOf(withoutThread.db))
  // Comments belong to the multiples of 3 from 0 to 849, which makes 284. Fixed counts also rule
  // out two results that are equal but incomplete.
  expect([rows.diaries.length, rows.comments.length, rows.changes.length]).toEqual([2 * count, 284, count])
})
