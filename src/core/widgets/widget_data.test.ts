import { expect, test } from 'vitest'
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import { WidgetConfig } from '#common/records/widgets/widget_config.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { ScreenLockHelper } from '#core/lock/passcode_hash.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { readWidgetData } from './read_widget_data.ts'

const today = CalendarDay.of(2026, 10, 24)
const morning = new Date(2026, 9, 24, 9).getTime() as Instant

async function openDiaryWith(entries: Readonly<Record<string, Partial<DiaryPieceData>>>) {
  startClockAt(new Date(2026, 9, 24, 12).toISOString())
  const locator = await setupLocator({ home: await testFolder(), album: '' })
  const db = locator.get(AppDb)
  const { diaryPieceDao } = db
  const remove = () => {
    const ids = diaryPieceDao.getDiaries().map(({ id }) => id)
    diaryPieceDao.markDiariesDeleted(ids, true, morning)
  }
  remove()
  const defaults = { date: today, time: morning, mood: 'a' }
  for (const [id, values] of Object.entries(entries))
    db.upsert(diaryPiece, rowOf.diary(id, { ...defaults, event: bodyFromPlainText(id), ...values }))
  return { locator, remove, settings: locator.get(KeyValueStore) }
}

test('sends widgets no blurred or sealed entries, and empty data when all are deleted', async () => {
  const lastYear = CalendarDay.of(2025, 10, 24)
  const { locator, remove, settings } = await openDiaryWith({
    open: {},
    blurred: { blur: true },
    sealed: { isCapsule: true, time: new Date(2026, 9, 24, 18).getTime() as Instant },
    'without a date': { date: 0 as CalendarDay, time: 0 as Instant },
    'a year ago': { date: lastYear },
    'a year ago, blurred': { date: lastYear, blur: true },
    'five days later': { date: CalendarDay.addDays(lastYear, 5) },
    'six days later': { date: CalendarDay.addDays(lastYear, 6) },
  })
  const data = readWidgetData(locator)
  const random = data.randomDiary.map(({ content }) => content).toSorted()
  expect(random).toEqual(['a year ago', 'five days later', 'open', 'six days later'])
  expect(data.thatDayDiary.map(({ date, diary }) => [date, diary.id])).toEqual([
    [today, 'a year ago'],
    [CalendarDay.addDays(today, 5), 'five days later'],
  ])
  expect(data.monthDiaryInfo).toMatchObject([{ date: today, count: 2, emoji: 'a' }])

  remove()
  settings.put('user', DiaryUser.toJsonText(DiaryUser.of({ sign: '' })))
  const nothing = { sign: '', randomDiary: [], thatDayDiary: [], imageDiary: null, monthDiaryInfo: [] }
  expect(readWidgetData(locator)).toMatchObject(nothing)
})

test('hides entries with excluded tags from widgets, also those of this day in other years', async () => {
  const lastYear = CalendarDay.of(2025, 10, 24)
  const { locator, settings } = await openDiaryWith({ secret: { date: lastYear }, open: { date: lastYear } })
  const tags = { tags: [rowOf.tag('private')], rels: [rowOf.rel('secret#private')] }
  locator.get(AppDb).add(tags)
  const readShownIds = (showSelectedTag: boolean) => {
    const diaryConfig = { ...WidgetConfig.of({}).diaryConfig, tags: ['private'], showSelectedTag }
    settings.put('widget_config', WidgetConfig.toJsonText(WidgetConfig.of({ diaryConfig })))
    const { randomDiary, thatDayDiary } = readWidgetData(locator)
    return [randomDiary, thatDayDiary.map(({ diary }) => diary)].map((list) => list.map(({ id }) => id))
  }
  expect(readShownIds(false)).toEqual([['open'], ['open']])
  expect(readShownIds(true)).toEqual([['secret'], ['secret']])
})

test('keeps the chosen entries and photo in widgets while the user writes', async () => {
  const many = Array.from({ length: 40 }, (_, index) => [`${index}`, { imageCount: 1 }] as const)
  const { locator } = await openDiaryWith(Object.fromEntries(many))
  const db = locator.get(AppDb)
  db.add({ medias: many.map(([diary]) => rowOf.media(`of ${diary}`, { diary })) })
  const readShownIds = (seed: number) => {
    const { randomDiary, imageDiary } = readWidgetData(locator, seed)
    return [...randomDiary, imageDiary].map((drawn) => drawn?.id)
  }
  const before = readShownIds(1_234_567_890)
  db.upsert(
    diaryPiece,
    rowOf.diary(before[0] ?? '', { date: today, event: bodyFromPlainText('and more'), imageCount: 1 }),
  )
  expect(readShownIds(1_234_567_890)).toEqual(before)
  expect(readShownIds(987_654_321)).not.toEqual(before)
})

test('sends widgets no entries of a locked diary', async () => {
  const { locator, settings } = await openDiaryWith({ open: {} })
  expect(readWidgetData(locator).randomDiary).toHaveLength(1)
  const screenLock = await ScreenLockHelper.encode('0427')
  settings.put('pro_preference', ProConfig.toJsonText(ProConfig.of({ screenLock })))
  const { config, ...others } = readWidgetData(locator)
  expect(JSON.stringify(others)).not.toMatch(/open|little things/)
  expect(others.isLocked).toBe(true)
})
