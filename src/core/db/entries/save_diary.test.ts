/*
 * Checks how saving an entry or a comment combines three versions: the one the editor opened, the
 * one it sends, and the one stored by then. Most tests save once with null as the opened version,
 * change the database as a sync or another window would, save again with the earlier result as the
 * opened version, and read the entry back. The rest cover ids, photo files shared by several
 * entries, failed saves and clocks that run behind.
 */
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, expect, test } from 'vitest'
import { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { aDay, anHour } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { purgeDeletedText } from '#core/db/entries/purge_deleted_text.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'

// The clock offset outlives a test, so it would shift the times of the following ones.
afterEach(() => setClockOffset(0))

/**
 * Starts from a complete stored row, so a test names only the values it is about.
 */
const entry = (id: string, values: Partial<Diary> = {}): Diary => ({
  ...DiaryPieceDataMapper.toModel(rowOf.diary(id)),
  ...values,
})
const photo = (path: string) => DiaryMedia.of({ name: path, path, mediaType: 'image' })
const link = (diaryId: string, tagId: string) =>
  DiaryTagRel.of({ id: `${diaryId}#${tagId}`, diaryId, tagId, createTime: now() })

test('saves an entry with its photos and tags, and deletes the removed ones', async () => {
  const db = await testDiary({ tags: [rowOf.tag('on')] })
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(
    entry('a', { medias: [photo('lost'), photo('kept')], rels: [link('a', 'off'), link('a', 'on')] }),
    null,
  )
  expect(queryDiaryById('a')).toEqual(opened)

  // While the entry is open in the editor, a sync adds a photo and a comment, and deletes the tags.
  db.add({
    medias: [rowOf.media('synced', { diary: 'a', position: 9 })],
    comments: [rowOf.comment('c', 'a')],
  })
  // Marks all stored tags as deleted, including `on`, whose link the editor still holds.
  db.diaryTagDao.updateAll(db.rows(diaryTag).map((row) => ({ ...row, deleted: true })))
  const medias = [photo('new'), ...opened.medias.filter(({ path }) => path === 'kept')]
  // One save with several edits: `new` goes before `kept`, `lost` is missing, `slice(1)` drops the
  // link to `off`, and the text changes.
  const saved = saveDiary({ ...opened, medias, rels: opened.rels.slice(1), event: 'x' }, opened)
  // The editor never knew of `synced`, so its absence from the sent list is no removal. It comes
  // after the editor's own photos.
  expect(saved.medias).toMatchObject([
    { path: 'new', position: 0, diary: 'a' },
    { path: 'kept', position: 1 },
    { path: 'synced' },
  ])
  expect(queryDiaryById('a')).toMatchObject({
    event: 'x',
    medias: [{ path: 'new' }, { path: 'kept' }, { path: 'synced' }],
    rels: [],
    wordCount: 0,
    imageCount: 3,
    thoughtCount: 1,
  })
  expect(saved.rels).toEqual([])
  // A removed photo keeps its row, marked as deleted and stamped with the time of the save that
  // removed it.
  expect(db.row(diaryMediaTable, "WHERE path = 'lost'")).toMatchObject({
    deleted: true,
    updateTime: saved.updateTime,
  })
  expect(db.row(diaryPieceTagRel, "WHERE tag_id = 'off'")).toMatchObject({
    diaryDeleted: true,
    tagDeleted: true,
  })
})

test('keeps a change that a sync has made to a photo while the entry was open', async () => {
  const db = await testDiary()
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { medias: [photo('a'), photo('b')] }), null)
  const renamed = { name: 'synced', updateTime: (opened.updateTime + 5) as Instant }
  // Changes the stored photo behind the editor's back. `opened` still holds the old name and the
  // older update time.
  db.update(diaryMediaTable, renamed, 'path = ?', 'a')
  const saved = saveDiary({ ...opened, event: 'x' }, opened)
  // Adding `c` must not rewrite the photos next to it: `b` keeps the update time of the very first
  // save, even after two more.
  saveDiary({ ...saved, medias: [...saved.medias, photo('c')], event: 'y' }, saved)
  expect(queryDiaryById('a')?.medias).toMatchObject([
    renamed,
    { path: 'b', updateTime: opened.updateTime },
    { path: 'c' },
  ])
})

test('gives a photo of another device a later creation time than the photos before it', async () => {
  const db = await testDiary()
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { medias: [photo('own')] }), null)
  db.add({ medias: [rowOf.media('older', { diary: 'a' })] })
  // The first save returns the other device's photo, and the second one sends it.
  const saved = saveDiary({ ...opened, star: 1 }, opened)
  // Now the other device's photo is part of both the opened and the sent version, though this
  // editor never added it. The stars change only so that each save differs from the one before.
  saveDiary({ ...saved, star: 2 }, saved)
  const medias = queryDiaryById('a')?.medias ?? []
  expect(medias.map(({ path }) => path)).toEqual(['own', 'older'])
  expect(medias[1]?.createTime).toBeGreaterThan(medias[0]?.createTime ?? 0)
})

test('restores an entry with everything if it was deleted while it was open', async () => {
  const db = await testDiary()
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { medias: [photo('a')], rels: [link('a', 'b')] }), null)
  db.add({ comments: [rowOf.comment('c', 'a')] })
  db.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  // The editor knows nothing of the deletion. Saving brings the entry back before it reads the
  // stored row, together with the photo, link and comment that were deleted with it.
  saveDiary({ ...opened, event: 'x' }, opened)
  const kept = { medias: [{ path: 'a' }], rels: [{ tagId: 'b' }], comments: [{ id: 'c' }] }
  expect(queryDiaryById('a')).toMatchObject({ event: 'x', ...kept })
})

test('keeps the whole text of an open entry if the stored one was purged long after a deletion', async () => {
  const db = await testDiary()
  const { saveDiary, markDiariesDeleted, deleteDiariesForGood, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { event: bodyOf('Lake'), location: 'Pier' }), null)
  markDiariesDeleted(['a'], true, now())
  deleteDiariesForGood(['a'], now())
  // The cutoff is a day ahead, so the fresh deletion already counts as old and the stored text and
  // location are emptied.
  purgeDeletedText(db, (now() + aDay) as Instant)
  saveDiary({ ...opened, event: bodyOf('Lake at dusk') }, opened)
  // A merge with the emptied row would take `Pier` for removed, because the editor did not change
  // the location. The editor's version has to be stored as a whole instead.
  expect(queryDiaryById('a')).toMatchObject({ event: bodyOf('Lake at dusk'), location: 'Pier' })
})

test('writes nothing if a save fails', async () => {
  const db = await testDiary()
  // The missing mood is rejected only when the entry's own row is written, which is after its
  // photos and tag links. The empty tables below therefore show that the whole transaction was
  // rolled back.
  const broken = entry('a', { medias: [photo('a')], rels: [link('a', 'b')], mood: null as unknown as string })
  expect(() => db.diaryPieceDao.saveDiary(broken, null)).toThrow('mood')
  expect([db.rows(diaryMediaTable), db.rows(diaryPieceTagRel)]).toEqual([[], []])
})

test('saves an edit even if the clock is behind', async () => {
  const futureTime = (now() + anHour) as Instant
  const db = await testDiary({ diaries: [rowOf.diary('a', { updateTime: futureTime })] })
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  // The stored time is an hour ahead of the clock. The save goes one step beyond it instead of
  // using the current time, so the edit still counts as the newer one.
  expect(saveDiary(entry('a', { event: 'mine' }), null).updateTime).toBe(futureTime + db.timeStep)
  expect(queryDiaryById('a')?.event).toBe('mine')
})

test('keeps a tag that is removed and added again while the entry is open', async () => {
  const db = await testDiary()
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { rels: [link('a', 'b')] }), null)
  const without = saveDiary({ ...opened, rels: [] }, opened)
  expect(queryDiaryById('a')?.rels).toEqual([])
  // Sends the link object from the first save again, with the same id as the row that was deleted
  // in between. The save has to revive that row.
  expect(saveDiary({ ...without, rels: opened.rels }, without).rels).toMatchObject([{ tagId: 'b' }])
  expect(queryDiaryById('a')?.rels).toMatchObject([{ tagId: 'b' }])
})

test('gives each new entry its own id', async () => {
  const db = await testDiary()
  const { saveDiary, getDiaries } = db.diaryPieceDao
  // An empty id makes the save create one. Each photo is named after its entry's text, so the
  // check below notices if the second entry overwrote the first or took its photo.
  const saved = ['one', 'two'].map((event) => saveDiary(entry('', { event, medias: [photo(event)] }), null))
  expect(getDiaries().map(({ id, medias }) => [id, medias[0]?.path])).toEqual(
    saved.map(({ id, event }) => [id, event]),
  )
})

test('stores one web picture in two entries, and twice in one', async () => {
  const db = await testDiary()
  const { saveDiary, getDiaries } = db.diaryPieceDao
  const url = 'https://a.example/sea.jpg'
  const first = saveDiary(entry('first entry', { medias: [photo(url)] }), null)
  saveDiary(entry('other entry', { medias: [photo(url), photo(url)] }), null)
  // Saving the first entry again must keep its plain address, although two other rows now derive
  // from it.
  saveDiary(first, first)

  const paths = getDiaries().flatMap(({ medias }) => medias.map(({ path }) => path))
  // The first entry keeps the address as it is. The copies get a suffix with eight letters from
  // the id `other entry`, without its space, and a number that separates the two within one entry.
  expect(paths.toSorted()).toEqual([url, `${url}#otherent-1`, `${url}#otherent-2`])
})

test('gives two entries with the same stored photo a file each', async () => {
  const db = await testDiary({ comments: [rowOf.comment('c', 'a')] })
  await mkdir(db.imageFolder)
  await writeFile(join(db.imageFolder, 'sea.jpg'), 'the sea')
  const { saveDiary, queryDiaryById, markDiariesDeleted } = db.diaryPieceDao
  saveDiary(entry('a', { medias: [photo('sea.jpg')] }), null)
  // While `a` is in the bin, its photo still counts as taken, because `a` can come back and needs
  // the file.
  markDiariesDeleted(['a'], true, now())
  const b = saveDiary(entry('b', { medias: [photo('sea.jpg')] }), null)
  // Simulates that the page repeats a save because it got no response.
  expect(saveDiary(entry('b', { medias: [photo('sea.jpg')] }), null).medias[0]?.path).toBe('sea_b-1.jpg')
  markDiariesDeleted(['a'], false, now())

  expect(['a', 'b'].map((id) => queryDiaryById(id)?.medias)).toMatchObject([
    [{ path: 'sea.jpg' }],
    [{ path: 'sea_b-1.jpg', extraInfo: { name: 'sea.jpg' } }],
  ])
  // Deleting the first file shows that the second entry has a file of its own and not just another
  // name in the database.
  await rm(join(db.imageFolder, 'sea.jpg'))
  expect(await readFile(join(db.imageFolder, b.medias[0]?.path ?? ''), 'utf8')).toBe('the sea')
})

test('removes no photo that a merge has assigned to another entry', async () => {
  const db = await testDiary()
  const { saveDiary, queryDiaryById } = db.diaryPieceDao
  const opened = saveDiary(entry('a', { medias: [photo('1.jpg')] }), null)
  // This time is an hour ahead, so the merge prefers the other device's row and the photo moves
  // from `a` to `b`.
  const updateTime = (now() + anHour) as Instant
  const elsewhere = {
    diaries: [rowOf.diary('b')],
    medias: [rowOf.media('1.jpg', { diary: 'b', updateTime })],
  }
  await db.merge(await testDiary(elsewhere))
  // The editor removes a photo that belonged to `a` when it was opened. By now the row is that of
  // `b`, so the removal must not touch it.
  saveDiary({ ...opened, medias: [] }, opened)
  expect(queryDiaryById('b')?.medias).toMatchObject([{ path: '1.jpg' }])
})

test('keeps the photo of an entry that is copied again every day', async () => {
  const db = await testDiary()
  await mkdir(db.imageFolder)
  await writeFile(join(db.imageFolder, 'sea.jpg'), 'the sea')
  let medias: readonly DiaryMedia[] = [photo('sea.jpg')]
  for (let day = 1; day <= 40; day++) {
    setClockOffset(day * aDay)
    // From the second day on, the photo is looked up by its first name again, as if the user
    // copied the same entry each day.
    const copied = day === 1 ? medias : db.diaryMediaDao.getMediasByKeys(['sea.jpg'])
    // The ids run from 10000001 to 10000040 and differ only in their last digits.
    medias = db.diaryPieceDao.saveDiary(entry(`${day + 10_000_000}`, { medias: copied }), null).medias
  }
  expect(medias).toHaveLength(1)
  expect(await readFile(join(db.imageFolder, medias[0]?.path ?? ''), 'utf8')).toBe('the sea')
})

test('counts a comment in its entry from the first save until it is deleted', async () => {
  const db = await testDiary({ diaries: [rowOf.diary('a')] })
  const { saveComment, deleteComment } = db.diaryCommentDao
  const shown = () => db.diaryPieceDao.queryDiaryById('a')
  const written = { id: 'c', diary: 'a', image: '', createTime: now(), updateTime: now() }

  const saved = saveComment(Comment.of({ ...written, comment: 'ah', medias: [photo('a'), photo('b')] }), null)
  const counted = shown()
  expect(counted).toMatchObject({
    thoughtCount: 1,
    comments: [{ mediaCount: 2, medias: [{ path: 'a' }, { path: 'b' }] }],
  })

  // Drops photo `a` and changes the text in one save. The entry's own update time must stay as it
  // was, since only its comment has changed.
  saveComment({ ...saved, comment: 'oh', medias: saved.medias.slice(1) }, saved)
  expect(shown()).toMatchObject({ comments: [{ comment: 'oh', medias: [{ path: 'b' }] }] })
  expect(shown()?.updateTime).toBe(counted?.updateTime)

  deleteComment('c')
  expect(shown()).toMatchObject({ thoughtCount: 0, comments: [] })
})

test('keeps both texts when two windows edit one comment', async () => {
  const comments = [rowOf.comment('c', 'a', { comment: 'Rain' })]
  const db = await testDiary({ diaries: [rowOf.diary('a')], comments })
  const shown = () => db.diaryPieceDao.queryDiaryById('a')?.comments ?? []
  const [opened] = shown()
  // Both saves pass the same opened text, as two windows would. The second finds `Rain at night`
  // stored, adds its new first line, and must keep the words that the first window appended.
  for (const comment of ['Rain at night', 'No rain\nRain']) {
    if (opened) db.diaryCommentDao.saveComment({ ...opened, comment }, opened)
  }
  expect(shown()).toMatchObject([{ comment: 'No rain\nRain at night' }])
})
