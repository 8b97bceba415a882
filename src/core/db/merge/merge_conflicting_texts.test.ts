/*
 * Runs merges between small throwaway databases that stand for a user's devices and checks that
 * edits made on both sides survive without being lost or doubled. A test typically gives two or
 * three databases the same starting rows or a copy of one file, edits them separately through
 * their DAOs, merges them, and then expects the same text on the devices it compares. The order of
 * edits matters, because the merge compares update times; where a test needs a clear gap, it moves
 * the shared clock forward before the next edit. Backups and file copies stand for restored
 * phones, whose databases share a past that no sync has recorded.
 */
import { copyFile, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, expect, onTestFinished, test } from 'vitest'
import { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { writeFileMark } from './detect_restored_backup.ts'
import { markTextsShared, textsChangedSinceShared } from './last_shared_texts.ts'

// The clock offset is shared by the tests here, so an offset left over from one test would shift
// the times of the next one.
afterEach(() => setClockOffset(0))

/**
 * Edits entry `a` from its current state in this database. `saveDiary` gets the opened version
 * too, so it can tell an edit from a new entry, for which the tests pass null.
 */
function change({ diaryPieceDao }: AppDb, values: Partial<Diary>): void {
  const opened = diaryPieceDao.queryDiaryById('a') as Diary
  diaryPieceDao.saveDiary({ ...opened, ...values }, opened)
}

test('keeps mood, location and stars of one device when another device edits the text', async () => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake'), mood: 'calm' })]
  const [phone, tablet, desk] = [
    await testDiary({ diaries }),
    await testDiary({ diaries }),
    await testDiary(),
  ]
  // The phone's row is the oldest of the three, so choosing the latest row as a whole would lose
  // its mood, place and `blur`. The expected result needs a winner for each property.
  change(phone, { mood: 'happy', location: 'Pier', blur: true })
  change(tablet, { star: 4, weather: 'rain' })
  change(tablet, { event: bodyOf('Lake at dusk') })
  await desk.merge(tablet)
  // The desk has just received `rain` from the tablet, so `snow` is a later change to the same
  // property and has to replace it, while the tablet's stars and text stay.
  change(desk, { weather: 'snow' })
  await mergeAllDevices([phone, tablet, desk])
  const all = {
    mood: 'happy',
    location: 'Pier',
    blur: true,
    star: 4,
    weather: 'snow',
    event: bodyOf('Lake at dusk'),
  }
  for (const db of [phone, tablet, desk]) expect(db.diaryPieceDao.queryDiaryById('a')).toMatchObject(all)
})

const photo = (path: string) => DiaryMedia.of({ name: path, path, mediaType: 'image' })
/**
 * Saves changes to the comment with the given id, or to `c` if `values` has no id. If entry `a`
 * has no such comment, as with id `new`, it builds a new one and passes null as the opened
 * version.
 */
const saveComment = ({ diaryPieceDao, diaryCommentDao }: AppDb, values: Partial<Comment>) => {
  const opened = diaryPieceDao.queryDiaryById('a')?.comments.find(({ id }) => id === (values.id ?? 'c'))
  const times = { createTime: now(), updateTime: now() }
  const comment = opened ?? Comment.of({ id: '', diary: 'a', comment: '', image: '', ...times })
  diaryCommentDao.saveComment({ ...comment, ...values }, opened ?? null)
}

// In each case the phone adds one thing that the tablet hasn't received when it deletes the entry
// for good.
test.each<[string, (phone: AppDb) => void]>([
  ['text', (phone) => change(phone, { event: bodyOf('Lake at dusk') })],
  ['photos', (phone) => change(phone, { medias: [photo('pier.jpg')] })],
  ['comments', (phone) => saveComment(phone, { id: 'new', comment: 'Cold' })],
  ['text in a comment', (phone) => saveComment(phone, { comment: 'Rain at night' })],
  ['photos in a comment', (phone) => saveComment(phone, { medias: [photo('rain.jpg')] })],
])(
  'returns an entry to the recycle bin if the device that deleted it for good lacked some %s',
  async (_, add) => {
    // Entry `b` is the control: it is deleted like `a`, but gets no additions, so it must stay
    // deleted.
    const diaries = ['a', 'b'].map((id) => rowOf.diary(id, { event: bodyOf('Lake'), thoughtCount: 1 }))
    const comments = [rowOf.comment('c', 'a', { comment: 'Rain' }), rowOf.comment('d', 'b')]
    const rows = { diaries, comments }
    const devices = [await testDiary(rows), await testDiary(rows), await testDiary(rows)] as const
    const [phone, tablet] = devices
    add(phone)
    const { event, medias, comments: said } = phone.diaryPieceDao.queryDiaryById('a') as Diary
    // Makes the deletion later than the phone's addition. By update time alone the deletion would
    // win, so the entry can come back only because the tablet hadn't seen the addition.
    setClockOffset(1000)
    tablet.diaryPieceDao.markDiariesDeleted(['a', 'b'], true, now())
    tablet.diaryPieceDao.deleteDiariesForGood(['a', 'b'], now())
    await mergeAllDevices(devices)
    // `toMatchObject` also compares the length of an array, so this fails if `b` is in the recycle
    // bin as well.
    for (const { diaryPieceDao } of devices)
      expect(diaryPieceDao.queryAllDeletedDiary()).toMatchObject([{ id: 'a' }])

    // Restores the entry on the tablet, the device that lacked the addition, to show that the
    // merge brought the content there and not just the entry's row.
    tablet.diaryPieceDao.markDiariesDeleted(['a'], false, now())
    const all = {
      event,
      medias: medias.map(({ path }) => ({ path })),
      comments: said.map(({ comment, medias }) => ({
        comment,
        medias: medias.map(({ path }) => ({ path })),
      })),
    }
    expect(tablet.diaryPieceDao.queryDiaryById('a')).toMatchObject(all)

    // Now the tablet has seen everything, so a second deletion for good must hold on the three
    // devices. Otherwise the entry would return after each sync.
    tablet.diaryPieceDao.markDiariesDeleted(['a'], true, now())
    tablet.diaryPieceDao.deleteDiariesForGood(['a'], now())
    await mergeAllDevices(devices)
    for (const { diaryPieceDao } of devices) {
      expect(diaryPieceDao.queryAllDeletedDiary()).toEqual([])
      expect(diaryPieceDao.queryDiaryById('a')).toBeNull()
    }
  },
)

test('keeps both texts when two devices edit one comment, also after its entry was restored', async () => {
  const diaries = [rowOf.diary('a')]
  const comments = [rowOf.comment('c', 'a', { comment: 'Rain' })]
  const [phone, tablet] = [await testDiary({ diaries, comments }), await testDiary({ diaries, comments })]
  for (const [db, comment] of [
    [phone, 'Rain at night'],
    [tablet, 'No rain\nRain'],
  ] as const) {
    // Each device opens the comment from its own database before any merge, so both edits start
    // from `Rain`.
    const [opened] = db.diaryPieceDao.queryDiaryById('a')?.comments ?? []
    if (opened) db.diaryCommentDao.saveComment({ ...opened, comment }, opened)
  }
  // The entry is deleted after both edits but before the devices have exchanged them, so the two
  // texts get merged while the comment is deleted.
  setClockOffset(1000)
  phone.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  for (const [here, there] of [
    [tablet, phone],
    [phone, tablet],
    [tablet, phone],
  ] as const)
    await here.merge(there)
  // Restoring the entry finds its comments by the time of the deletion. If merging the texts had
  // given the deleted comment a new update time, it would stay deleted here and `thoughtCount`
  // wouldn't be 1.
  setClockOffset(2000)
  tablet.diaryPieceDao.markDiariesDeleted(['a'], false, now())
  await phone.merge(tablet)
  const comment = { comment: 'No rain\nRain at night' }
  for (const db of [phone, tablet]) {
    expect(db.diaryPieceDao.queryDiaryById('a')).toMatchObject({ thoughtCount: 1, comments: [comment] })
  }
})

// `old` is the edit on the phone that made the backup, `fresh` the edit on the phone set up from
// it. An empty object means that this phone changes nothing. The backup contains `Lake Pond`.
test.each([
  [
    'both edit the entry',
    { event: bodyOf('Lake Pond at dusk'), weather: 'rain' },
    { event: bodyOf('The Lake Pond') },
  ],
  ['the old phone deletes a word', { event: bodyOf('Lake') }, {}],
  ['the new phone deletes a word', {}, { event: bodyOf('Lake') }],
])('merges a phone with another one that was set up from its backup: %s', async (_, old, fresh) => {
  // The result mustn't depend on which phone comes first. Merging changes both databases, so each
  // order gets new ones.
  for (const isOldFirst of [true, false]) {
    const phone = await testDiary()
    const diary = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('Lake') }))
    phone.diaryPieceDao.saveDiary(diary, null)
    change(phone, { event: bodyOf('Lake Pond') })
    const backup = join(await testFolder(), 'db.sqlite')
    await phone.backupTo(backup)
    const second = AppDb.open(backup)
    onTestFinished(() => second.close())
    setClockOffset(1000)
    if ('event' in old) change(phone, old)
    setClockOffset(2000)
    if ('event' in fresh) change(second, { ...fresh, mood: 'calm' })
    await mergeAllDevices(isOldFirst ? [phone, second] : [second, phone])
    // With two edits, both additions to `Lake Pond` stay: `The` in front and `at dusk` at the end.
    // With one edit, the deletion must win, although the unchanged phone still has `Pond`.
    const isBoth = 'event' in old && 'event' in fresh
    const all = isBoth
      ? { event: bodyOf('The Lake Pond at dusk'), weather: 'rain', mood: 'calm' }
      : { event: bodyOf('Lake') }
    for (const { diaryPieceDao } of [phone, second]) {
      expect(diaryPieceDao.queryDiaryById('a')).toMatchObject(all)
    }
  }
})

test('duplicates no line that is continued on two phones after one was set up from the other’s backup', async () => {
  const phone = await testDiary()
  const diary = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('Dinner at the pier') }))
  phone.diaryPieceDao.saveDiary(diary, null)
  const backup = join(await testFolder(), 'db.sqlite')
  await phone.backupTo(backup)
  const second = AppDb.open(backup)
  onTestFinished(() => second.close())
  setClockOffset(1000)
  change(second, { event: bodyOf('Dinner at the pier with Mum, and a walk by the lake') })
  change(phone, { event: bodyOf('Dinner at the pier, where the soup was cold') })
  await mergeAllDevices([phone, second])
  // Both phones insert at the same place, after `pier`. The shared beginning appears once, and the
  // two continuations follow one another unbroken instead of being mixed word by word.
  const merged = 'Dinner at the pier with Mum, and a walk by the lake, where the soup was cold'
  for (const { diaryPieceDao } of [phone, second]) {
    expect(diaryPieceDao.queryDiaryById('a')?.event).toBe(bodyOf(merged))
  }
})

test('duplicates no text when a restored phone receives its own later changes', async () => {
  const [phone, tablet] = [
    await testDiary({ diaries: [rowOf.diary('a', { event: bodyOf('Lake') })] }),
    await testDiary(),
  ]
  await tablet.merge(phone)
  change(phone, { event: bodyOf('Lake at dusk') })
  const backup = join(await testFolder(), 'db.sqlite')
  await phone.backupTo(backup)
  change(phone, { event: bodyOf('Lake at dusk with a heron') })
  await tablet.merge(phone)
  // The restored database replaces the phone in the merge. It still has `Lake at dusk`, while the
  // tablet already has the longer text that the phone wrote after the backup.
  const again = AppDb.open(backup)
  onTestFinished(() => again.close())
  await mergeAllDevices([again, tablet])
  for (const { diaryPieceDao } of [again, tablet]) {
    expect(diaryPieceDao.queryDiaryById('a')?.event).toBe(bodyOf('Lake at dusk with a heron'))
  }
})

test.each(['another file', 'the same file'])(
  'duplicates no text when a phone restored in %s is edited before the next sync',
  async (file) => {
    const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
    const [phone, tablet] = [await testDiary({ diaries }), await testDiary()]
    await tablet.merge(phone)
    change(phone, { event: bodyOf('Lake at dusk') })
    const backup = join(await testFolder(), 'db.sqlite')
    await phone.backupTo(backup)
    await tablet.merge(phone)
    // This and the next call come after the backup, so the restored database doesn't know that the
    // phone's text was shared.
    markTextsShared(phone, textsChangedSinceShared(phone))
    writeFileMark(phone)
    change(tablet, { event: bodyOf('Lake at dusk, rain') })
    phone.close()
    // The phone is closed first, because replacing a SQLite file under an open connection can
    // damage the database.
    if (file === 'the same file') await copyFile(backup, phone.path)
    const again = AppDb.open(file === 'the same file' ? phone.path : backup)
    onTestFinished(() => again.close())
    setClockOffset(5000)
    change(again, { event: bodyOf('Lake at dusk with a heron') })
    await mergeAllDevices([again, tablet])
    for (const { diaryPieceDao } of [again, tablet]) {
      const text = diaryPieceDao.queryDiaryById('a')?.event
      // Splitting at a word that occurs once gives two parts. One part would mean that the word
      // was lost, three that it was doubled. The order of the words is left open.
      for (const words of ['Lake', 'dusk', 'rain', 'heron']) expect(text?.split(words)).toHaveLength(2)
    }
  },
)

test('duplicates no text when a copied diary is edited on both computers', async () => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
  const [phone, tablet] = [await testDiary({ diaries }), await testDiary()]
  await tablet.merge(phone)
  change(phone, { event: bodyOf('Lake with a grey heron') })
  // While a SQLite database is open, recent changes may be in a separate journal file, which
  // `copyFile` wouldn't copy.
  phone.close()
  const copy = join(await testFolder(), 'db.sqlite')
  await copyFile(phone.path, copy)
  const devices = [phone.path, copy].map((path) => AppDb.open(path)) as [AppDb, AppDb]
  onTestFinished(() => devices.forEach((db) => void db.close()))
  setClockOffset(1000)
  change(devices[0], { event: bodyOf('Lake with a grey heron today') })
  change(devices[1], { event: bodyOf('The lake with a heron') })
  await mergeAllDevices([...devices, tablet])
  for (const db of [...devices, tablet]) {
    // Both edits start from `Lake with a grey heron`: one adds `today`, the other puts `The` in
    // front and removes `grey`. The three changes apply together.
    expect(db.diaryPieceDao.queryDiaryById('a')?.event).toBe(bodyOf('The lake with a heron today'))
  }
})

test('keeps text that an earlier version has written without recording the change', async () => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
  const devices = [await testDiary({ diaries }), await testDiary({ diaries })] as const
  const [phone, tablet] = devices
  change(phone, { event: bodyOf('Lake at dusk') })
  await mergeAllDevices(devices)
  change(phone, { event: bodyOf('Lake at dusk, with a heron') })
  // Without these rows, the merge finds no base text for the phone's entry. The words about the
  // heron are still in the entry itself and have to be found there.
  phone.run('DELETE FROM diary_known_text')
  change(tablet, { event: bodyOf('The lake at dusk') })
  await mergeAllDevices(devices)
  for (const db of devices) {
    expect(db.diaryPieceDao.queryDiaryById('a')?.event).toBe(bodyOf('The lake at dusk, with a heron'))
  }
})

test('joins no two words if another device has deleted the space between them', async () => {
  const diaries = [rowOf.diary('a', { event: bodyOf('The lake') })]
  const devices = [await testDiary({ diaries }), await testDiary({ diaries })] as const
  const [phone, tablet] = devices
  change(tablet, { event: bodyOf('One lake') })
  // This merge writes the tablet's first edit into its edit history. So the next edit becomes a separate change.
  await tablet.merge(phone)
  change(tablet, { event: bodyOf('One deep lake') })
  // Deletes `The` together with the space after it, next to which the tablet has written `One` and
  // `deep`. Applying both changes literally could leave two words without a space.
  change(phone, { event: bodyOf('lake') })
  await mergeAllDevices(devices)
  for (const db of devices) expect(db.diaryPieceDao.queryDiaryById('a')?.event).toBe(bodyOf('One deep lake'))
})

test('merges without losing text when the history of an entry is damaged', async () => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
  const [phone, tablet] = [await testDiary({ diaries }), await testDiary({ diaries })]
  change(phone, { event: bodyOf('Lake at dusk') })
  await tablet.merge(phone)
  change(tablet, { event: bodyOf('Lake at dusk, with a heron') })
  // Overwrites the edit histories on the tablet with bytes that can't be read as one, while the
  // texts in the entries stay intact.
  tablet.run("UPDATE diary_entry_history SET history = x'07070707'")
  await phone.merge(tablet)
  await tablet.merge(phone)
  const [one, other] = [phone, tablet].map((db) => db.diaryPieceDao.queryDiaryById('a')?.event)
  expect(one).toBe(other)
  // Without a readable history the exact result isn't fixed, so the pattern allows other text in
  // between. It still requires the words of both edits, and the line above requires equal texts.
  expect(one).toMatch(/Lake at dusk.*, with a heron/)
})

test('removes deleted text from the files of all devices', async () => {
  const secret = 'Nobody shall read this'
  const [phone, tablet] = [
    await testDiary({ diaries: [rowOf.diary('a', { event: bodyOf(secret) })] }),
    await testDiary(),
  ]
  await tablet.merge(phone)
  change(phone, { event: bodyOf('Lake') })
  await tablet.merge(phone)
  // Texts noted as shared are stored in full as a base for later merges, so the phone notes its
  // new text before the search for the old one.
  markTextsShared(phone, textsChangedSinceShared(phone))
  for (const db of [phone, tablet]) {
    const copy = `${db.path}.copy`
    await db.backupTo(copy)
    // Searches the raw bytes of the file and not the rows, so it also notices deleted text that
    // remains in other tables or in unused parts of the file.
    expect(await readFile(copy, 'utf8')).not.toContain(secret)
  }
})
