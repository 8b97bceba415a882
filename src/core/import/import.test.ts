/*
 * Runs whole imports on test devices and checks what is left afterwards: the entries in the
 * database, the pictures in the image folder, the closing message and the log. Each test opens a
 * device of its own, builds small exports in code and hands them to `importFile`. Many import
 * twice, with an edit, a deletion or a newer export in between, because the rules for recognizing
 * known entries only show in the second run. `entries()` gives one line per entry, with its parts
 * separated by ` | `: the time first, then the text if there is one, and the length of the text
 * last.
 */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { mkdir, readdir, readFile, symlink, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, onTestFinished, test, vi } from 'vitest'
import { Comment } from '#common/records/comments/comment.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { sleep } from '#common/time/sleep.ts'
import { purgeDeletedText } from '#core/db/entries/purge_deleted_text.ts'
import { mergeAllDevices, rowOf } from '#core/db/test_diary.ts'
import { mountSmallDisk } from '#core/files/test_disk.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { openImportDevice, zipOf } from './test_import.ts'

const json = JSON.stringify

/**
 * The photo's `md5` is also its file name in the archive, so `IMG_1` belongs to
 * `photos/IMG_1.jpg`. All entries have the same old `modifiedDate`, so a test that needs a newer
 * version must override it. `day` may go beyond the end of January, since `Date.UTC` carries over:
 * day 32 is February 1. The hour, 4:00 UTC, appears as 12:00 in the expected texts.
 */
const dayOneEntry = (uuid: string, text: string, photo?: string, day = 1) => ({
  uuid,
  text,
  creationDate: new Date(Date.UTC(2020, 0, day, 4)).toISOString(),
  modifiedDate: '2020-01-01',
  ...(photo && { photos: [{ md5: photo, type: 'jpg' }] }),
})
const journal = (...entries: unknown[]) => json({ entries })

test('never replaces a picture by another one with the same name, and lets two entries use one', async () => {
  const home = await openImportDevice()
  await home.importFile('dayOne', '1.zip', {
    'a.json': journal(dayOneEntry('A', 'a', 'IMG_1')),
    'photos/IMG_1.jpg': 'sea',
  })
  const second = {
    'b.json': journal(dayOneEntry('B', 'b', 'IMG_1'), dayOneEntry('C', 'c', 'IMG_1')),
    'photos/IMG_1.jpg': 'wind',
  }
  // The first round adds the entries, the second one must recognize both them and their pictures.
  for (let time = 0; time < 2; time++) {
    await home.importFile('dayOne', '2.zip', second)
    const medias = home.db.diaryPieceDao.getDiaries().map(({ medias }) => medias.map(({ path }) => path))
    // Compares contents instead of paths: a picture may be stored under another name, but each
    // entry must still lead to its own one.
    expect(await Promise.all(medias.flat().map((path) => readFile(home.image(path), 'utf8')))).toEqual([
      'sea',
      'wind',
      'wind',
    ])
  }
  // One file for each of the three entries, although two of them show the same picture. A fourth
  // would mean that the second round has copied a picture again.
  expect(await home.images()).toHaveLength(3)
})

test('uses no file name of a picture that another device has not sent yet', async () => {
  const home = await openImportDevice()
  const { db, image } = home
  // The row exists without its file, as after a sync that has brought the database but not the
  // pictures. A look at the folder alone would find the name unused, and the import would put its
  // own photo where the other device's photo belongs.
  db.add({ diaries: [rowOf.diary('theirs')], medias: [rowOf.media('IMG_1.jpg', { diary: 'theirs' })] })
  const archive = { 'a.json': journal(dayOneEntry('A', 'a', 'IMG_1')), 'photos/IMG_1.jpg': 'sea' }
  for (let time = 0; time < 2; time++) {
    await home.importFile('dayOne', 'a.zip', archive)
    expect(existsSync(image('IMG_1.jpg'))).toBe(false)
    const photos = db.diaryPieceDao.queryDiaryById('A')?.medias ?? []
    expect(await Promise.all(photos.map(({ path }) => readFile(image(path), 'utf8')))).toEqual(['sea'])
  }
})

test('merges the same two imports of two devices in any order, without duplicate pictures', async () => {
  const [phone, tablet] = [await openImportDevice(), await openImportDevice()]
  // The first import on a device gets the plain name, so before the merge `IMG_1.jpg` is the photo
  // of B on the phone, but the photo of A on the tablet.
  for (const [home, ...ids] of [
    [phone, 'B', 'A'],
    [tablet, 'A', 'B'],
  ] as const) {
    for (const id of ids) {
      const journals = { 'a.json': journal(dayOneEntry(id, id, 'IMG_1')) }
      await home.importFile('dayOne', 'a.zip', { ...journals, 'photos/IMG_1.jpg': `photo of ${id}` })
    }
  }
  await mergeAllDevices([phone.db, tablet.db])
  const photosOf = ({ db, image }: typeof phone, id: string) =>
    Promise.all(
      (db.diaryPieceDao.queryDiaryById(id)?.medias ?? []).map(({ path }) => readFile(image(path), 'utf8')),
    )
  expect([await photosOf(phone, 'A'), await photosOf(phone, 'B')]).toEqual([['photo of A'], ['photo of B']])
  for (const id of ['A', 'B']) {
    // Equal contents wouldn't be enough: both devices must also agree on the path of each photo,
    // or the entry would refer to different files on them.
    const [paths, others] = [phone, tablet].map(({ db }) =>
      db.diaryPieceDao.queryDiaryById(id)?.medias.map(({ path }) => path),
    )
    expect(paths).toEqual(others)
  }
})

test('gives pictures different names even if the disk ignores case', async () => {
  const home = await openImportDevice()
  const importEntries = (uuid: string, photo: string, content: string) =>
    home.importFile('dayOne', 'a.zip', {
      'a.json': journal(dayOneEntry(uuid, '', photo)),
      [`photos/${photo}.jpg`]: content,
    })
  await importEntries('A', 'IMG_1', 'sea')
  await importEntries('B', 'img_1', 'wind')
  // The first picture keeps its name. The second one gets eight more characters even if the disk
  // of the test could hold both names side by side.
  expect(await home.images()).toEqual(['IMG_1.jpg', expect.stringMatching(/^img_1_\w{8}\.jpg$/)])
})

test('restores missing entries in a second import, and updates only those that changed later', async () => {
  const home = await openImportDevice()
  const entries = [dayOneEntry('A', 'old'), dayOneEntry('B', 'old'), dayOneEntry('C', 'old')]
  await home.importFile('dayOne', '1.zip', { 'a.json': journal(...entries) })
  const [, b, c] = home.db.diaryPieceDao.getDiaries()
  if (!b || !c) throw new Error('not imported')
  // The three entries now differ: A stays as imported, B is edited here, and C is deleted in the
  // next step.
  home.db.diaryPieceDao.saveDiary({ ...b, event: '[{"insert":"mine\\n"}]' }, b)
  home.db.diaryPieceDao.markDiariesDeleted(['C'], true, c.updateTime)

  // Written with SQL, so that neither the text nor the update time of A changes. The import must
  // still see its text as untouched and replace it, but keep the mood and the blur that were set
  // here.
  home.db.run("UPDATE vomo_diary_piece SET mood = '🌙', blur = 1 WHERE id = 'A'")

  // Only A has a later change time in this export. B and C come with the same text and time as
  // before, so B must keep its edit, while C must come back.
  const later = { ...dayOneEntry('A', 'new'), modifiedDate: '2999-01-01' }
  await home.importFile('dayOne', '2.zip', { 'a.json': journal(later, ...entries.slice(1)) })
  expect(home.entries().map((entry) => entry.split(' | ')[1])).toEqual(['new', 'mine', 'old'])
  expect(home.db.diaryPieceDao.getDiaries()[0]).toMatchObject({ mood: '🌙', blur: true })
})

test('imports an entry deleted for good again without what was added here', async () => {
  const home = await openImportDevice()
  const { diaryPieceDao, diaryCommentDao } = home.db
  const archive = { 'a.json': journal(dayOneEntry('A', 'old', 'x')), 'photos/x.jpg': 'sea' }
  await home.importFile('dayOne', '1.zip', archive)
  // In the first round the entry is deleted, but its text isn't purged yet. The second round
  // starts with the entry that the first one has imported again, and purges it as well. The import
  // must bring back the same text in both states.
  for (const isPurged of [false, true]) {
    const [opened] = diaryPieceDao.getDiaries()
    if (!opened) throw new Error('not imported')
    const times = { createTime: now(), updateTime: now() }
    diaryPieceDao.saveDiary({ ...opened, event: '[{"insert":"secret\\n"}]', mood: '🌙' }, opened)
    diaryCommentDao.saveComment(
      Comment.of({ id: '', diary: 'A', comment: 'secret', image: '', ...times }),
      null,
    )
    diaryPieceDao.markDiariesDeleted(['A'], true, now())
    diaryPieceDao.deleteDiariesForGood(['A'], now())
    // The time lies a second ahead, so that the deletion made just before is surely older than it.
    if (isPurged) purgeDeletedText(home.db, (now() + 1000) as Instant)

    await home.importFile('dayOne', '2.zip', archive)
    const [{ event, mood, comments, medias } = opened] = diaryPieceDao.getDiaries()
    expect({ event, mood, comments }).toEqual({ event: opened.event, mood: '', comments: [] })
    // Reads the file itself, because a media row alone doesn't prove that the photo is on the disk
    // again.
    expect(await Promise.all(medias.map(({ path }) => readFile(home.image(path), 'utf8')))).toEqual(['sea'])
  }
})

test('imports changes that the other app made before the last import, but exported after it', async () => {
  const home = await openImportDevice()
  // `minutes` is how long ago the other app changed the entry.
  const at = (uuid: string, text: string, minutes: number) => ({
    ...dayOneEntry(uuid, text),
    modifiedDate: new Date(Date.now() - minutes * 60_000).toISOString(),
  })
  const importEntries = (...entries: unknown[]) =>
    home.importFile('dayOne', 'a.zip', { 'a.json': journal(...entries) })
  await importEntries(at('A', 'old', 60), at('B', 'old', 60))
  const [, b] = home.db.diaryPieceDao.getDiaries()
  if (!b) throw new Error('not imported')
  home.db.diaryPieceDao.saveDiary({ ...b, event: '[{"insert":"mine\\n"}]' }, b)
  const words = () => home.entries().map((entry) => entry.split(' | ')[1])
  // These changes are 5 minutes old, so they were made before the first import ran a moment ago,
  // but after the versions from 60 minutes ago that it brought. Comparing them with the time of
  // the import would wrongly reject them.
  await importEntries(at('A', 'new', 5), at('B', 'new', 5))
  // The edit of B is newer than the version from 5 minutes ago, so that version is dropped. It
  // isn't added as an entry of its own either.
  expect(words()).toEqual(['new', 'mine'])
  // An older export must not turn A back: 60 minutes ago is before the version from 5 minutes ago
  // that is already there.
  await importEntries(at('A', 'old', 60))
  expect(words()).toEqual(['new', 'mine'])
})

test('keeps text that was edited here, even if the other app has a later version', async () => {
  const home = await openImportDevice()
  const importEntries = (text: string, modifiedDate: string) => {
    const entry = { ...dayOneEntry('A', text, 'P'), modifiedDate }
    return home.importFile('dayOne', 'a.zip', { 'a.json': journal(entry), 'photos/P.jpg': 'lake' })
  }
  await importEntries('old', '2020-01-01')
  const [a] = home.db.diaryPieceDao.getDiaries()
  if (!a) throw new Error('not imported')
  home.db.diaryPieceDao.saveDiary({ ...a, event: '[{"insert":"mine\\n"}]' }, a)
  // The versions are dated far in the future, so they are later than the edit and can't simply be
  // dropped. The first one is added as a second entry beside the edited one. The same version
  // again must not add a third, and the last one must replace the text of the second entry, not
  // the edit.
  for (const [text, time] of [
    ['new', '2998-01-01'],
    ['new', '2998-01-01'],
    ['newest', '2999-01-01'],
  ] as const) {
    await importEntries(text, time)
    expect(home.entries().map((entry) => entry.split(' | ')[1])).toEqual(['mine', text])
  }
  // The added entry has a photo of its own, and repeated imports give neither of the two another
  // one.
  expect(home.db.diaryPieceDao.getDiaries().map(({ medias }) => medias.length)).toEqual([1, 1])
})

test('keeps text that was edited here after an import without a stored import record', async () => {
  const home = await openImportDevice()
  const importEntries = (text: string, modifiedDate: string) => {
    const entries = ['A', 'B', 'C'].map((id) => ({ ...dayOneEntry(id, text), modifiedDate }))
    return home.importFile('dayOne', 'a.zip', { 'a.json': journal(...entries) })
  }
  await importEntries('old', '2020-01-01')
  // Takes away what earlier imports have noted about the texts, so the import can't find out from
  // these notes which entry was edited here.
  home.db.run('DELETE FROM diary_imported')
  const a = home.db.diaryPieceDao.queryDiaryById('A')
  if (!a) throw new Error('not imported')
  // Makes sure that the edit gets a later time than the import. Without the pause both could fall
  // into the same millisecond.
  await sleep(5)
  home.db.diaryPieceDao.saveDiary({ ...a, event: '[{"insert":"mine\\n"}]' }, a)
  for (const [text, time] of [
    ['new', '2998-01-01'],
    ['newest', '2999-01-01'],
  ] as const) {
    await importEntries(text, time)
    const words = home.entries().map((entry) => entry.split(' | ')[1])
    // A appears twice, once as edited and once in the version of the other app. B and C weren't
    // edited, so their text is replaced in place: four entries after each round. They are sorted
    // because only the texts matter here, not their order.
    expect(words.sort()).toEqual(['mine', text, text, text])
  }
})

test('updates entries of a source without change times, but not those edited here', async () => {
  const home = await openImportDevice()
  const importEntries = (words: string) => {
    // The columns hold a date, a text and an id, but nothing that says when the row was changed.
    // The import can only tell from the texts whether an entry was edited here.
    const rows = ['a', 'b'].map((id) => `2024-03-05,,${words},${id}`)
    return home.importFile('xinGuang', 'a.csv', ['record_date,date,content,bullet_id', ...rows].join('\n'))
  }
  await importEntries('old')
  const b = home.db.diaryPieceDao.queryDiaryById('b')
  if (!b) throw new Error('not imported')
  home.db.diaryPieceDao.saveDiary({ ...b, event: '[{"insert":"mine\\n"}]' }, b)
  // The second round matters for b: its edit must still be recognized after an import that has
  // already brought a different text for it.
  for (const words of ['new', 'newest']) {
    await importEntries(words)
    const seen = ['a', 'b'].map((id) => home.db.diaryPieceDao.queryDiaryById(id)?.event)
    expect(seen).toEqual([`[{"insert":"${words}\\n"}]`, '[{"insert":"mine\\n"}]'])
  }
})

test.each([
  ['lvrenDiary', 'a.json', json([{ note: json([{ insert: 'old\n' }]) }])],
  [
    'cardDiary',
    'a.zip',
    { 'CardDiary-JSON.json': json({ diaryExports: [{ id: 1, content: { title: 'old' } }] }) },
  ],
] as const)('%s: recognizes an entry without a date in a second import', async (source, name, content) => {
  const home = await openImportDevice()
  await home.importFile(source, name, content)
  const [entry] = home.db.diaryPieceDao.getDiaries()
  if (!entry) throw new Error('not imported')
  home.db.diaryPieceDao.saveDiary({ ...entry, event: '[{"insert":"mine\\n"}]' }, entry)
  // If the second import took a new time from the clock, it would now differ from the first one,
  // and the comparison of `time` below would notice it.
  await sleep(5)
  await home.importFile(source, name, content)
  // `toMatchObject` also compares the length of the array, so a duplicate of the entry would fail
  // here too.
  expect(home.db.diaryPieceDao.getDiaries()).toMatchObject([
    { event: '[{"insert":"mine\\n"}]', time: entry.time },
  ])
})

test('updates which photos are shown within the text when a new text is imported', async () => {
  const home = await openImportDevice()
  const entry = (text: string, modifiedDate: string) => ({
    ...dayOneEntry('A', text),
    modifiedDate,
    photos: ['x', 'y'].map((md5) => ({ md5, type: 'jpg', identifier: md5 })),
  })
  // Media without extra information count as not shown within the text.
  const inText = () =>
    home.db.diaryPieceDao.getDiaries()[0]?.medias.map(({ extraInfo }) => extraInfo?.isInDiary ?? false)
  // Both exports contain the same two photos. Only the reference in the text moves from x to y, so
  // the second import finds no new file and must still change the rows of both photos.
  const files = { 'photos/x.jpg': 'x', 'photos/y.jpg': 'y' }
  await home.importFile('dayOne', '1.zip', {
    'a.json': journal(entry('![](dayone-moment://x)', '2020-01-01')),
    ...files,
  })
  expect(inText()).toEqual([true, false])
  await home.importFile('dayOne', '2.zip', {
    'a.json': journal(entry('![](dayone-moment://y)', '2999-01-01')),
    ...files,
  })
  expect(inText()).toEqual([false, true])
})

test('stores the size of a photo as it is shown, also for rotated ones', async () => {
  const home = await openImportDevice()
  // A real image is needed here, because its size is read from the file. Most other pictures in
  // these tests are only short texts.
  const photo = sharp({ create: { width: 40, height: 20, channels: 3, background: 'red' } })
  const entry = {
    ...dayOneEntry('A', '![](dayone-moment://x)'),
    photos: [{ md5: 'x', type: 'jpg', identifier: 'x' }],
  }
  // Orientation 6 means that a viewer turns the image by 90 degrees, so 40 × 20 stored pixels are
  // shown as 20 × 40.
  await home.importFile('dayOne', 'a.zip', {
    'a.json': journal(entry),
    'photos/x.jpg': await photo.withMetadata({ orientation: 6 }).jpeg().toBuffer(),
  })
  const [media] = home.db.diaryPieceDao.getDiaries()[0]?.medias ?? []
  expect(media?.extraInfo).toMatchObject({ name: 'x.jpg', isInDiary: true, width: 20, height: 40 })
})

test('imports the newest version of an entry that several files contain', async () => {
  const home = await openImportDevice()
  const data = (content: string, updateTime: number) =>
    json({ json: json([{ uuid: 'A', content, createTime: 1.6e12, updateTime, images: 'a.jpg' }]) })
  // The newest version is in the middle one, so neither taking the first file nor letting the last
  // one win would give the right text.
  const files = {
    'desk.json': data('old', 1.61e12),
    'phone.json': data('new', 1.63e12),
    'tablet.json': data('older', 1.6e12),
  }
  await home.importFile('oneDiary', 'a.zip', { ...files, 'a.jpg': 'a' })
  expect(home.entries()).toEqual(['9/13/2020 20:26 | new | a.jpg | 3'])
  // Two rows share the id b and have no change times, so here the later row wins.
  const rows = 'record_date,date,content,bullet_id\n2024-03-05,,first,b\n2024-03-05,,second,b'
  await home.importFile('xinGuang', 'a.csv', rows)
  expect(home.entries()).toHaveLength(2)
  expect(home.entries()[1]).toContain('second')
})

test.each([
  ['kehua', 'a.zip', { '我的动态/2023年/2023年-动态内容.txt': '2023年05月01日 08:30:00\nsea' }],
  [
    'nian',
    'a.zip',
    { 'export_1.md': '***\n>2019.05.20 12:34:56\nsea\n回应于:2019.05.21 10:00:00 me\nyes\n***' },
  ],
  ['xinGuang', 'a.csv', 'record_date,date,content,bullet_id\n2024-03-05,,sea,b\n2024-03-06,,sea,'],
  ['lvrenDiary', 'a.json', json([{ note: json([{ insert: 'sea\n' }]), created_at: '2021-03-04 05:06:07' }])],
  ['markdownFile', '2024-03-15.txt', 'sea'],
] as const)(
  '%s: duplicates no entry in a second import from another time zone',
  async (source, name, content) => {
    const home = await openImportDevice()
    // Registered before the time zone is changed, so that it is restored for the other tests even
    // if this one fails.
    onTestFinished(() => void vi.unstubAllEnvs())
    await home.importFile(source, name, content)
    // The number differs between the sources: the CSV file has two rows, and the second has no id
    // of its own.
    const { length } = home.entries()
    // These sources have local times without a zone, so 08:30 now stands for another moment than
    // in the first import. An id made from the moment would change with it and add the entry
    // again; one made from the wall clock stays the same.
    vi.stubEnv('TZ', 'America/New_York')
    await home.importFile(source, name, content)
    expect(home.entries()).toHaveLength(length)
  },
)

test('keeps all entries of two diaries that use the same ids', async () => {
  const home = await openImportDevice()
  // Both diaries have an entry with the id 1, but on different days: the first digit of the file
  // name is the day. The second file must not overwrite the entry of the first, and the third
  // import must find that entry again.
  for (const name of ['1.zip', '2.zip', '1.zip']) {
    await home.importFile('dayOne', name, {
      'a.json': journal(dayOneEntry('1', name, undefined, Number(name[0]))),
    })
  }
  expect(home.entries()).toHaveLength(2)
})

test('reads and writes no files outside a malicious archive', async () => {
  const home = await openImportDevice()
  // The first four names lead out of the archive or to a drive and are left out. The last one has
  // backslashes, but resolves to `2024-01-02.md` within the archive, so it is the one diary that
  // is imported.
  const archive = await zipOf({
    '../2024-01-01.md': 'up',
    '/2024-01-01.md': 'top',
    'a/../../2024-01-01.md': 'up',
    'C:\\2024-01-01.md': 'drive',
    'a\\..\\2024-01-02.md': 'fine',
  })
  expect(await home.importFile('markdownArchive', 'a.zip', archive)).toContain('1 diary. 4 ')
  // The mode marks the file as a symbolic link, and its content is the target of the link. It must
  // be left out, not followed.
  const link = await zipOf({ '2024-01-03.md': '/etc/passwd' }, { unixMode: 0o120777 })
  expect(await home.importFile('markdownArchive', 'b.zip', link)).toContain('0 diaries. 1 ')
  // A zip bomb: a large file whose header says that it has 10 bytes.
  const bomb = Buffer.from(
    await zipOf({ 'a.json': journal(dayOneEntry('A', '', 'P')), 'photos/P.jpg': '0'.repeat(9e6) }),
  )
  // The uncompressed size is at byte 24 of a file's header in the central directory, as a 32-bit
  // little-endian number. The last of these headers belongs to the photo, since it was added last.
  bomb.writeUInt32LE(10, bomb.lastIndexOf('PK\x01\x02') + 24)
  // The entry is kept without its photo, and only the photo counts as missing.
  expect(await home.importFile('dayOne', 'c.zip', bomb)).toContain('1 diary. 1 ')
  // Also shows that no partly written picture is left in the folder.
  expect(await home.images()).toEqual([])
  expect(home.entries()).toEqual(['1/1/2020 12:00 | 0', '1/2/2024 00:00 | fine | 4'])
})

test('imports the readable entries of a truncated file, and none of one that is too large for the memory', async () => {
  const home = await openImportDevice()
  // The text of A consists of quotes and brackets that look like the end of an entry. A search for
  // the last complete entry must not be misled by them when the file is cut off within C.
  const whole = journal(dayOneEntry('A', '"}],[{\\"'), dayOneEntry('B', 'b'), dayOneEntry('C', 'c'))
  // The last two files are small compared with what they become when parsed. `b.json` has about 60
  // MB of text, but 20 million objects; `c.json` has a single entry with 3 million arrays in it.
  const archive = {
    'a.json': whole.slice(0, whole.indexOf('"C"')),
    'b.json': `{"entries":[${'{},'.repeat(2e7)}{}]}`,
    'c.json': `{"entries":[{"uuid":"D","text":[${'[],'.repeat(3e6)}[]]}]}`,
  }
  expect(await home.importFile('dayOne', 'a.zip', archive)).toContain('2 diaries. 3 ')
  expect(home.entries()).toEqual(['1/1/2020 12:00 | "}],[{" | 7', '1/1/2020 12:00 | b | 1'])
})

test('imports all lines of comments from an export of another app version', async () => {
  const home = await openImportDevice()
  // The first comment goes on after a blank line without a `>`, and these lines still belong to
  // it. The image tag and the blank lines before the next comment don't.
  await home.importFile(
    'markdownFile',
    'a.md',
    `[TOC]

# 2024 Year
## 3/2024
### 3/5/2024
Time：\`07:30\` \`Mood: 😀\` 

**Tag**: #friends/Wen 

sea

**Comment**
> 3/6/2024 10:30
> yes

and *no*
<img src="./media/1.jpg" width=200 align=left />



> 3/7/2024 10:30
> later




`,
  )
  // The asterisks stay in the comment, and the 3 at the end counts only the letters of `sea`, not
  // those of the comments.
  expect(home.entries()).toEqual([
    '3/5/2024 07:30 | sea | 😀 | #friends/Wen | 3/6/2024 10:30 yes\n\nand *no* 3/7/2024 10:30 later | 3',
  ])
})

test('parses a malicious text quickly', async () => {
  const home = await openImportDevice()
  // There is no check of the duration: if parsing takes too long, the test runs into its time
  // limit. Both texts repeat a piece that almost matches. If a pattern could read each of the 28
  // lines in two ways, it would try 2^28 combinations, about 268 million, before giving up.
  const start = '[TOC]\n\n# 2024 Year\n## 3/2024\n### 3/5/2024\nTime：`07:30` `Mood` \n'
  await home.importFile('markdownFile', 'a.md', `${start}${'./mood/'.repeat(5000)}x`)
  await home.importFile('markdownFile', 'b.md', `---\n${'-12:30 tea\n'.repeat(28)}`)
  expect(home.entries()).toHaveLength(2)
})

test.each([
  ['tar', '-cf'],
  ['tar.gz', '-czf'],
  ['tbz', '-cjf'],
  ['tar.xz', '-cJf'],
])('imports a %s archive without its links and device files', async (ending, option) => {
  const home = await openImportDevice()
  const folder = await testFolder()
  await mkdir(join(folder, 'notes'))
  await writeFile(join(folder, 'notes/2024-01-01.md'), 'sea '.repeat(100_000))
  await writeFile(join(folder, 'notes/2024-01-04.md'), 'land')
  // This link leads to the parent folder, which contains the folder itself, so following it could
  // go round in circles.
  await symlink('..', join(folder, 'notes/up'))
  await symlink('/etc/passwd', join(folder, 'notes/2024-01-02.md'))
  // Opening a named pipe for reading waits until someone writes to it, so an import that treats it
  // as a file would hang.
  spawnSync('mkfifo', [join(folder, 'notes/2024-01-03.md')])
  const path = join(folder, `a.${ending}`)
  expect(spawnSync('tar', [option, path, '-C', join(folder, 'notes'), '.']).status).toBe(0)
  const archive = await readFile(path)
  expect(await home.importFile('markdownArchive', `a.${ending}`, archive)).toBe('Import completed: 2 diaries')
  // Cuts the archive in the middle. The import must report the damage, and the entries of the
  // complete archive must stay as they are.
  const half = archive.subarray(0, archive.length / 2)
  expect(await home.importFile('markdownArchive', `half.${ending}`, half)).toBe('failed: errorFileDamaged')
  // `sort` compares numbers as text, so 399,999 comes before 4. The long text has 100,000 times
  // four characters, less the space at its end.
  expect(
    home.db.diaryPieceDao
      .getDiaries()
      .map(({ wordCount }) => wordCount)
      .sort(),
  ).toEqual([399_999, 4])
  // Only the folder of the logs is left. What was unpacked is gone, even after the import that
  // failed.
  expect(await readdir(join(home.home, 'documents/import'))).toEqual(['import'])
})

test('reports a file that is no archive or comes from another app', async () => {
  const home = await openImportDevice()
  expect(await home.importFile('dayOne', 'a.zip', { 'export/a.json': journal() })).toContain('0 diaries. 1 ')
  // The export of another app must be reported as a skipped file, not taken for an empty export.
  for (const source of ['oneDiary', 'nian', 'markdownArchive'] as const) {
    expect(await home.importFile(source, 'a.zip', { 'a.json': journal() })).toContain('0 diaries. 1 ')
  }
  expect(await home.importFile('nian', 'a.zip', 'nonsense')).toBe('failed: errorFileDamaged')
  expect(await home.importFile('nian', 'a.tgz', 'nonsense')).toBe('failed: errorFileDamaged')
  // Endings are case-sensitive. The content is the same as in `a.zip`, but the ending is refused
  // first, so the message is about the ending and not about damage.
  expect(await home.importFile('nian', 'a.ZIP', 'nonsense')).toBe('failed: errorArchiveEnding')
  expect(await home.importFile('xinGuang', 'a.CSV', '')).toBe('Please select a .csv file')
  expect(await home.importFile('kehua', 'a.zip', { 'a.txt': '' })).toBe(
    'Could not find the "My Updates" directory',
  )
})

test.each([
  ['with a photo', 1, 2],
  // When writing the first batch of entries from the first file fails, the second batch is already being written.
  ['of many entries', 900, 402],
])('imports the other files if one file %s fails', async (_, count, left) => {
  const home = await openImportDevice()
  const entryOf = (id: string, photo?: string) => ({ ...dayOneEntry(id, id, photo), tags: ['sea'] })
  // Only the single entry has a photo. `EntryWriter` lets a batch with files wait for the previous
  // one, so with photos the two batches of the second case would not overlap.
  const first = Array.from({ length: count }, (_, n) => entryOf(`${n}`, count === 1 ? 'a' : undefined))
  // Only the first insert fails. All later ones reach the real database again.
  vi.spyOn(home.db, 'insert').mockImplementationOnce(() => {
    throw Object.assign(new Error('disk I/O error'), { code: 'SQLITE_IOERR_READ' })
  })
  const archive = {
    'a.json': journal(...first),
    'b.json': journal(entryOf('b')),
    'c.json': journal(entryOf('c')),
    'photos/a.jpg': 'sea',
  }
  // Of 900 entries, the first batch of 400 is lost, the second is still written, and the last 100
  // are given up with their file. With one entry from each of the other files that makes 402. The
  // failed file counts as one missing item, however many entries it had.
  const words = `Import completed: ${left} diaries. 1 entry or file is missing, the log says why`
  expect(await home.importFile('dayOne', 'a.zip', archive)).toBe(words)
})

test('imports all other entries if one can’t be written', async () => {
  const home = await openImportDevice()
  // The trigger makes the whole batch fail, since its entries are written together. Only the
  // second attempt, with each entry on its own, can save a and c. Three entries are too few for
  // the worker thread.
  home.db.run(`CREATE TEMP TRIGGER refuse BEFORE INSERT ON main.vomo_diary_piece WHEN NEW.id = 'b'
    BEGIN SELECT raise(ABORT, 'no'); END`)
  const words = await home.importFile('dayOne', 'a.zip', {
    'a.json': journal(...['a', 'b', 'c'].map((id) => dayOneEntry(id, id))),
  })
  expect(words).toBe('Import completed: 2 diaries. 1 entry or file is missing, the log says why')
  expect(home.db.diaryPieceDao.getDiaries().map(({ id }) => id)).toEqual(['a', 'c'])
})

test('stops with a message on a full disk, keeps imported entries, and leaves no unfinished file', async ({
  skip,
}) => {
  const home = await openImportDevice()
  const folder = join(home.home, 'documents/image')
  mountSmallDisk(folder, '2m', skip)
  // The first batch of 400 photos fits on the disk, the remaining 200 don't: if each file of 3,000
  // bytes takes a block of 4 KiB, there is room for 512 at most.
  const entries = Array.from({ length: 600 }, (_, n) => dayOneEntry(`E${n}`, `${n}`, `P${n}`))
  const photos = entries.map((_, n): [string, string] => [`photos/P${n}.jpg`, String(n % 10).repeat(3000)])
  const archive = { 'a.json': journal(...entries), ...Object.fromEntries(photos) }
  expect(await home.importFile('dayOne', 'a.zip', archive)).toBe('failed: errorNoSpace')
  expect(home.entries()).toHaveLength(400)
  // As many photos as entries: those of the second batch that did fit were removed again, since
  // their entries weren't written.
  expect(await home.images()).toHaveLength(400)

  // Enlarges the disk without emptying it, so the second import must recognize the 400 entries and
  // photos and add only the rest.
  spawnSync('mount', ['-o', 'remount,size=20m', folder])
  expect(await home.importFile('dayOne', 'a.zip', archive)).toBe('Import completed: 600 diaries')
  expect(home.entries()).toHaveLength(600)
  expect(await home.images()).toHaveLength(600)
})

test('keeps complete entries when the user stops an import', async () => {
  const home = await openImportDevice()
  // The entries lie on 5,000 consecutive days, from January 1, 2020 to September 2033. Their
  // number and long texts leave time to stop the import halfway.
  const entries = Array.from({ length: 5000 }, (_, n) =>
    dayOneEntry(`E${n}`, 'words '.repeat(50), undefined, 1 + n),
  )
  await home.startImport('dayOne', 'a.zip', { 'a.json': journal(...entries) })
  // Waits until the first entries are done, so that the import is stopped while it runs and not
  // before it begins. `setImmediate` lets other work continue between two looks.
  while ((home.latest()?.progress.done ?? 0) === 0) await new Promise(setImmediate)
  home.stop()
  const { message } = (await home.waitForImport()).result ?? {}
  // The message must count exactly the entries that are in the database, including those of a
  // batch that was still being written.
  expect(message).toBe(`Import stopped: ${home.entries().length} diaries`)
  expect(home.entries().length).toBeLessThan(5000)
  await home.importFile('dayOne', 'a.zip', { 'a.json': journal(...entries) })
  expect(home.entries()).toHaveLength(5000)
  expect(home.db.diaryPieceDao.getFirstDiaryDay()).toBe(CalendarDay.of(2020, 1, 1))
})

test('writes a log for each import, and keeps the last nine of a week', async () => {
  const home = await openImportDevice()
  const folder = join(home.home, 'documents/import/import')
  await mkdir(folder, { recursive: true })
  for (let n = 0; n < 12; n++) {
    await writeFile(join(folder, `${n}.log`), '')
    // `utimes` takes seconds. Each log is a second older than the one before, except number 3,
    // which is eight days old and thus beyond the week.
    const time = Date.now() / 1000 - (n === 3 ? 8 * 86_400 : n)
    await utimes(join(folder, `${n}.log`), time, time)
  }
  await home.importFile(
    'xinGuang',
    'a.csv',
    'record_date,date,content,bullet_id\n2024/03/05,,x,\n2024-03-05,,y,',
  )
  // A file with the wrong ending is refused before a log is begun, so the newest log is still that
  // of the import above.
  await home.importFile('xinGuang', 'a.txt', '')
  const [newest, ...others] = await home.api.import.history()
  expect(newest?.name).toMatch(/^XinGuang_\d{14}\.log$/)
  // Number 3 is too old, and 9 to 11 are too many: with the new log, these eight make nine.
  expect(others.map(({ name }) => name)).toEqual([0, 1, 2, 4, 5, 6, 7, 8].map((n) => `${n}.log`))
  // The header counts as row 1, so the first row of data is row 2. Its date is written with
  // slashes and can't be read.
  expect((await readFile(newest?.path ?? '', 'utf8')).split('\n')).toEqual([
    'Importing from XinGuang CSV',
    'Time in row 2 not readable: 2024/03/05',
    '1 diary to import, 1 row left out',
    '1 diary imported',
    'Import from XinGuang completed',
    '',
  ])
  // The last line is only in the log that the page shows, not in the file.
  expect(home.api.import.log().text).toMatch(/Import from XinGuang completed\nImport ended\n$/)
  // The text mentions a photo that isn't in the archive. It is reported as missing and not counted
  // among the media to import.
  await home.importFile('kehua', 'a.zip', {
    '我的动态/2023年/2023年-动态内容.txt': '2023年05月01日 08:30:00\nsea\n[图片：gone.jpg]',
  })
  expect(home.api.import.log().text).toContain(
    '1 diary and 0 media to import\n1 media file is missing\n1 diary imported',
  )
})

test('sends the page only the first lines of a long log', async () => {
  const home = await openImportDevice()
  // None of the photos is in the archive, which fills the log with lines about missing files.
  const entries = Array.from({ length: 2000 }, (_, n) => dayOneEntry(`E${n}`, '', `P${n}`))
  await home.importFile('dayOne', 'a.zip', { 'a.json': journal(...entries) })
  const [file] = await home.api.import.history()
  const all = (await readFile(file?.path ?? '', 'utf8')).split('\n')
  const shown = home.api.import.log().text.split('\n')
  expect(all.length).toBeGreaterThan(2000)
  expect(shown.length).toBeLessThan(600)
  // The page must still get the end of the log, which says how the import went. Only lines in the
  // middle are replaced by their number.
  const end = [
    '1500 more lines, see the log file',
    '2000 diaries imported',
    'Import from Day One completed',
    'Import ended',
    '',
  ]
  expect(shown.slice(-end.length)).toEqual(end)
})

test('stops with a message if an unpacked tar doesn’t fit on the disk', async ({ skip }) => {
  const home = await openImportDevice()
  const folder = join(home.home, 'documents/import')
  await mkdir(folder, { recursive: true })
  mountSmallDisk(folder, '1m', skip)
  const source = await testFolder()
  // Five files of 400,000 bytes need 2 MB, twice the size of the disk. The archive itself is tiny,
  // because the text repeats, so the space only runs out while it is unpacked.
  for (let n = 1; n <= 5; n++) await writeFile(join(source, `2024-01-0${n}.md`), 'sea '.repeat(100_000))
  const bomb = spawnSync('tar', ['-czf', '-', '-C', source, '.']).stdout
  expect(await home.importFile('markdownArchive', 'a.tgz', bomb)).toBe('failed: errorNoSpace')
  // The files unpacked before the error are removed, and only the folder of the logs stays.
  expect(await readdir(folder)).toEqual(['import'])
})

test('counts a comment that a later import adds to an entry', async () => {
  const home = await openImportDevice()
  const day = '***\n>2019.05.20 12:34:56\nsea\n'
  await home.importFile('nian', 'a.zip', { 'export_1.md': `${day}***` })
  // The entry itself is unchanged, so its text needs no update. The import must still add the new
  // comment and raise the count stored with the entry.
  await home.importFile('nian', 'a.zip', { 'export_1.md': `${day}回应于:2019.05.21 10:00:00 me\nyes\n***` })
  expect(home.db.diaryPieceDao.getDiaries()).toMatchObject([
    { thoughtCount: 1, comments: [{ comment: 'yes' }] },
  ])
})
