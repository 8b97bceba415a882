import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import { bodyOf, mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'

const ids = Array.from({ length: 25 }, (_, index) => `${index}`)

function appendWords({ diaryPieceDao }: AppDb, words: string): void {
  for (const id of ids) {
    const opened = diaryPieceDao.queryDiaryById(id) as Diary
    diaryPieceDao.saveDiary({ ...opened, event: opened.event.replace('\\n', ` ${words}\\n`) }, opened)
  }
}

test('loses and duplicates nothing if a merge is killed, or if the user writes during one', async () => {
  const diaries = ids.map((id) => rowOf.diary(id, { event: bodyOf('Lake') }))
  const devices = [await testDiary({ diaries }), await testDiary({ diaries })] as const
  const [phone, tablet] = devices
  appendWords(phone, 'at dusk')
  appendWords(tablet, 'with a heron')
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
    if (++parts === 1) appendWords(phone, 'again')
  })
  expect(parts).toBeGreaterThan(2)
  await mergeAllDevices(devices)
  for (const { diaryPieceDao } of devices) {
    for (const { event, medias, comments, imageCount, thoughtCount } of diaryPieceDao.getDiaries()) {
      const words = JSON.parse(event)[0].insert.trim().split(' ').toSorted()
      expect(words).toEqual(['Lake', 'a', 'again', 'at', 'dusk', 'heron', 'with'])
      expect([medias.length, comments.length, imageCount, thoughtCount]).toEqual([2, 2, 2, 2])
    }
  }
})

test('merges new, changed and deleted templates and themes', async () => {
  onTestFinished(() => setClockOffset(0))
  const devices = [await testDiary(), await testDiary()] as const
  const [phone, tablet] = devices
  const shownBy = ({ diaryTemplateDao, diaryThemeDao }: AppDb) => {
    const titles = diaryTemplateDao.queryTemplate().map(({ title }) => title)
    const themes = diaryThemeDao.getThemes().map(({ themeId }) => themeId)
    return [...titles, ...themes].filter((name) => /walk|dusk/.test(name))
  }
  const [template] = phone.diaryTemplateDao.queryTemplate()
  const [theme] = phone.rows(diaryTheme)
  if (!template || !theme) throw new Error('A new diary has some')
  const times = { createTime: now(), updateTime: now() }
  phone.diaryTemplateDao.addTemplate({ ...template, ...times, id: 'a', title: 'A walk' })
  phone.diaryThemeDao.addTheme({ ...theme, ...times, id: 'dusk' })
  await mergeAllDevices(devices)
  expect(shownBy(tablet)).toEqual(['A walk', 'dusk'])

  setClockOffset(1000)
  const walk = tablet.diaryTemplateDao.queryTemplate().find(({ id }) => id === 'a')
  if (walk) tablet.diaryTemplateDao.updateTemplate({ ...walk, title: 'A long walk', updateTime: now() })
  tablet.diaryThemeDao.deleteThemeByName('dusk')
  await mergeAllDevices(devices)
  for (const db of devices) expect(shownBy(db)).toEqual(['A long walk'])
})

test('keeps the position of a built-in template that was changed on another device', async () => {
  const reopenWithFirstStart = async (firstStart: number) => {
    const { path } = await testDiary()
    const before = new AppDb(path)
    before.run('UPDATE vomo_diary_template SET create_time = ?', firstStart)
    before.close()
    const db = AppDb.open(path)
    onTestFinished(() => db.close())
    return db
  }
  const titles = ({ diaryTemplateDao }: AppDb) => diaryTemplateDao.queryTemplate().map(({ title }) => title)
  const [phone, tablet] = [await reopenWithFirstStart(now()), await reopenWithFirstStart(now() + 1)]
  const third = phone.diaryTemplateDao.queryTemplate()[2]
  if (third) phone.diaryTemplateDao.updateTemplate({ ...third, title: 'Mine', updateTime: now() })
  await tablet.merge(phone)
  expect(titles(tablet)).toEqual(titles(phone))
  expect(titles(tablet)[2]).toBe('Mine')
})

test('deletes and restores an entry together with what another device has added to it', async () => {
  onTestFinished(() => setClockOffset(0))
  const rows = { diaries: [rowOf.diary('a')], tags: [rowOf.tag('lake')] }
  const devices = [await testDiary(rows), await testDiary(rows)] as const
  const [phone, tablet] = devices
  tablet.add({
    medias: [rowOf.media('pier.jpg', { diary: 'a' }), rowOf.media('said.jpg', { comment: 'c' })],
    comments: [rowOf.comment('c', 'a')],
    rels: [rowOf.rel('a#lake')],
  })
  phone.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  await mergeAllDevices(devices)
  for (const { diaryTagRelDao, diaryMediaDao } of devices) {
    expect(diaryTagRelDao.countDiariesByTag().lake?.own ?? 0).toBe(0)
    expect(diaryMediaDao.getCommentMedias()).toEqual([])
  }

  setClockOffset(1000)
  phone.diaryPieceDao.markDiariesDeleted(['a'], false, now())
  const comments = [{ id: 'c', medias: [{ path: 'said.jpg' }] }]
  const all = {
    imageCount: 1,
    thoughtCount: 1,
    medias: [{ path: 'pier.jpg' }],
    comments,
    rels: [{ tagId: 'lake' }],
  }
  expect(phone.diaryPieceDao.queryDiaryById('a')).toMatchObject(all)
  await mergeAllDevices(devices)
  expect(tablet.diaryPieceDao.queryDiaryById('a')).toMatchObject(all)
})

test('keeps photos and comments of an entry in the recycle bin that both devices delete', async () => {
  const diaries = [rowOf.diary('a')]
  const comments = [rowOf.comment('c', 'a')]
  const medias = [rowOf.media('pier.jpg', { diary: 'a' }), rowOf.media('said.jpg', { comment: 'c' })]
  const devices = [await testDiary({ diaries, comments, medias }), await testDiary({ diaries })] as const
  const [phone, tablet] = devices
  phone.diaryPieceDao.markDiariesDeleted(['a'], true, now())
  tablet.diaryPieceDao.markDiariesDeleted(['a'], true, (now() + 1000) as Instant)
  await mergeAllDevices(devices)
  for (const db of devices) {
    expect(db.rows(diaryMediaTable, 'WHERE deleted = 0')).toEqual([])
    expect(db.rows(diaryComment, 'WHERE deleted = 0')).toEqual([])
  }
  tablet.diaryPieceDao.markDiariesDeleted(['a'], false, (now() + 2000) as Instant)
  const restored = { medias: [{ path: 'pier.jpg' }], comments: [{ medias: [{ path: 'said.jpg' }] }] }
  expect(tablet.diaryPieceDao.queryDiaryById('a')).toMatchObject(restored)
})

test.each([
  ['changed', 'put into the recycle bin', 'home'],
  ['put into the recycle bin', 'deleted for good', 'bin'],
] as const)('keeps an entry that is %s and %s in the same millisecond', async (_first, _second, kept) => {
  const diaries = [rowOf.diary('a', { event: bodyOf('Lake') })]
  const medias = [rowOf.media('pier.jpg', { diary: 'a' })]
  const rows = { diaries, medias }
  const devices = [await testDiary(rows), await testDiary(rows), await testDiary()] as const
  const [phone, tablet] = devices
  const time = now()
  if (kept === 'home') phone.diaryPieceDao.updateDiaryPieceMood(['a'], 'calm', time)
  else phone.diaryPieceDao.markDiariesDeleted(['a'], true, time)
  tablet.diaryPieceDao.markDiariesDeleted(['a'], true, (kept === 'home' ? time : time - 1) as Instant)
  if (kept === 'bin') tablet.diaryPieceDao.deleteDiariesForGood(['a'], time)
  await mergeAllDevices(devices)
  if (kept === 'bin') {
    for (const db of devices) expect(db.diaryPieceDao.queryAllDeletedDiary()).toMatchObject([{ id: 'a' }])
    phone.diaryPieceDao.markDiariesDeleted(['a'], false, now())
    await mergeAllDevices(devices)
  }
  for (const db of devices) {
    expect(db.diaryPieceDao.queryDiaryById('a')).toMatchObject({ medias: [{ path: 'pier.jpg' }] })
  }
})

test('merges the correction of a comment', async () => {
  const diaries = [rowOf.diary('a', { thoughtCount: 1 })]
  const rows = { diaries, comments: [rowOf.comment('c', 'a', { comment: 'Rian' })] }
  const [phone, tablet] = [await testDiary(rows), await testDiary(rows)]
  const [opened] = phone.diaryPieceDao.queryDiaryById('a')?.comments ?? []
  if (opened) phone.diaryCommentDao.saveComment({ ...opened, comment: 'Rain' }, opened)
  await tablet.merge(phone)
  expect(tablet.diaryPieceDao.queryDiaryById('a')).toMatchObject({ comments: [{ comment: 'Rain' }] })
})

test('keeps both photos if only one device has resolved their path conflict', async () => {
  const diaries = [rowOf.diary('a'), rowOf.diary('b')]
  const otherPhoto = { diary: 'b', name: '1.jpg', size: 6 }
  const [phone, tablet] = [
    await testDiary({
      diaries,
      medias: [
        rowOf.media('1.jpg', { diary: 'a', size: 5 }),
        rowOf.media('1_b-1.jpg', { ...otherPhoto, extra: JSON.stringify({ name: '1.jpg' }) }),
      ],
    }),
    await testDiary({ diaries, medias: [rowOf.media('1.jpg', otherPhoto)] }),
  ]
  await mergeAllDevices([tablet, phone])
  for (const { diaryPieceDao } of [phone, tablet]) {
    const paths = diaryPieceDao.getDiaries().map(({ id, medias }) => [id, medias.map(({ path }) => path)])
    expect(Object.fromEntries(paths)).toEqual({ a: [expect.any(String)], b: ['1_b-1.jpg'] })
  }
})

test.each(['phone', 'tablet'])(
  'keeps the only file of a photo that the tablet has renamed without having the file (%s merges first)',
  async (first) => {
    const diaries = [rowOf.diary('a')]
    const photo = rowOf.media('1.jpg', { diary: 'a', size: 5 })
    const renamed = { ...photo, path: '1_a-1.jpg', extra: JSON.stringify({ name: '1.jpg' }) }
    const phone = await testDiary({ diaries, medias: [photo] })
    const tablet = await testDiary({ diaries, medias: [photo, renamed] })
    mkdirSync(phone.imageFolder, { recursive: true })
    writeFileSync(join(phone.imageFolder, '1.jpg'), 'beach')
    await mergeAllDevices(first === 'phone' ? [phone, tablet] : [tablet, phone])
    const medias = phone.diaryPieceDao.queryDiaryById('a')?.medias ?? []
    expect(medias.map(({ path }) => readFileSync(join(phone.imageFolder, path), 'utf8'))).toEqual(['beach'])
  },
)

test('doesn’t take a photo for the smaller version that another device has made of it', async () => {
  const diaries = [rowOf.diary('a')]
  const photo = rowOf.media('1.jpg', { diary: 'a', size: 5 })
  const [phone, tablet] = [
    await testDiary({ diaries, medias: [photo] }),
    await testDiary({ diaries, medias: [photo] }),
  ]
  mkdirSync(phone.imageFolder, { recursive: true })
  writeFileSync(join(phone.imageFolder, '1.jpg'), 'beach')
  replaceMediaFile(tablet, '1.jpg', { path: '1 (2).jpg', size: 3 })
  await phone.merge(tablet)
  expect(phone.diaryPieceDao.queryDiaryById('a')?.medias).toMatchObject([{ path: '1 (2).jpg' }])
  // Otherwise, this file would be sent to the tablet in place of the smaller one.
  expect(readdirSync(phone.imageFolder)).toEqual(['1.jpg'])
})
