/*
 * Checks that a merge done in groups survives being cut off and being written into. Two devices
 * start from the same 25 entries, and each adds its own words, one media row and one comment to
 * every entry. The phone then merges twice, first with a callback that throws, then with one that
 * edits all its entries, before both devices exchange everything and are compared.
 */
import { expect, test } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { bodyOf, hearOfEachOther, rowOf, testDiary } from '#core/db/test_diary.ts'

const ids = Array.from({ length: 25 }, (_, index) => `${index}`)

function write({ diaryPieceDao }: AppDb, words: string): void {
  for (const id of ids) {
    const opened = diaryPieceDao.queryDiaryById(id) as Diary
    // The event is JSON text, so this looks for a backslash and an n, and replaces just the first:
    // `Lake\n` becomes `Lake at dusk\n`.
    diaryPieceDao.saveDiary({ ...opened, event: opened.event.replace('\\n', ` ${words}\\n`) }, opened)
  }
}

test('a merge that is killed on its way, and one during which somebody writes, lose and double nothing', async () => {
  const diaries = ids.map((id) => rowOf.diary(id, { event: bodyOf('Lake') }))
  const devices = [await testDiary({ diaries }), await testDiary({ diaries })] as const
  const [phone, tablet] = devices
  write(phone, 'at dusk')
  write(tablet, 'with a heron')
  for (const [db, name] of [
    [phone, 'phone'],
    [tablet, 'tablet'],
  ] as const) {
    db.add({
      medias: ids.map((diary) => rowOf.media(`${name}${diary}.jpg`, { diary })),
      comments: ids.map((diary) => rowOf.comment(`${name}${diary}`, diary)),
    })
  }
  const killed = phone.merge(tablet, () => {
    throw new Error('killed')
  })
  await expect(killed).rejects.toThrow('killed')
  let parts = 0
  await phone.merge(tablet, () => {
    // The first call follows the rows that belong to no entry, so this edit lands before any group
    // of entries is merged.
    if (++parts === 1) write(phone, 'again')
  })
  expect(parts).toBeGreaterThan(2)
  await hearOfEachOther(devices)
  for (const { diaryPieceDao } of devices) {
    for (const { event, medias, comments, imageCount, thoughtCount } of diaryPieceDao.getDiaries()) {
      const words = JSON.parse(event)[0].insert.trim().split(' ').toSorted()
      // Sorting ignores where the joined words ended up, while the exact list still catches a lost
      // or doubled one.
      expect(words).toEqual(['Lake', 'a', 'again', 'at', 'dusk', 'heron', 'with'])
      expect([medias.length, comments.length, imageCount, thoughtCount]).toEqual([2, 2, 2, 2])
    }
  }
})
