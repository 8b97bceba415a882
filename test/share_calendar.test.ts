import { expect } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { addEntries } from './add_entries.ts'
import { connectToCore } from './connect_to_core.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'
import { countMarkerPixels, markerColours, openPicture, saveSharedPicture } from './save_shared_picture.ts'

const opensHomeMenu = ({ page }: Person) =>
  page.locator('header').getByRole('button', { name: 'More' }).click()

const [green, orange] = ['assets/images/g_smile.png', 'assets/images/o_smile.png']

/** Returns the colours of the visible mood balls. */
const coloursOfBalls = ({ page }: Person) =>
  page
    .locator('canvas')
    .last()
    .evaluate((canvas: HTMLCanvasElement) => {
      const copy = new OffscreenCanvas(canvas.width, canvas.height).getContext('2d')
      copy?.drawImage(canvas, 0, 0)
      const { data } = copy?.getImageData(0, 0, canvas.width, canvas.height) ?? { data: [] }
      const points = { green: 0, orange: 0 }
      for (let at = 0; at < data.length; at += 4) {
        const [red = 0, green = 0] = [data[at], data[at + 1]]
        if (green - red > 30) points.green++
        if (red - green > 60) points.orange++
      }
      return Object.entries(points).flatMap(([colour, count]) => (count > 5000 ? [colour] : []))
    })

async function greenPixels(picture: Buffer): Promise<number> {
  const points = await openPicture(picture).removeAlpha().raw().toBuffer()
  let count = 0
  for (let at = 0; at < points.length; at += 3)
    if ((points[at + 1] ?? 0) - Math.max(points[at] ?? 0, points[at + 2] ?? 0) > 30) count++
  return count
}

test('the same day of several years is shared as one picture, without blurred entries', async ({
  diary,
  person,
}) => {
  const [first, second, , , third] = markerColours
  await addEntries(diary, [
    { id: 'a', words: 'Rain', date: CalendarDay.of(2026, 10, 24), photos: [first] },
    { id: 'b', words: 'Key', date: CalendarDay.of(2025, 10, 24), blur: true, photos: [second] },
    { id: 'c', words: 'Sun', date: CalendarDay.of(2023, 10, 24), photos: [third] },
  ])
  await person.reloads()
  await person.taps('Sidebar')
  await person.taps('Five-year diary')
  await person.sees('Sun')
  await opensHomeMenu(person)
  await person.taps('Share current page')
  await person.sees('via CalvorinDiary·Five-year diary')
  const [ofFirst = 0, ofSecond = 0, , , ofThird = 0] = await countMarkerPixels(
    await saveSharedPicture(diary, person),
  )
  expect(Math.min(ofFirst, ofThird)).toBeGreaterThan(100_000)
  expect(ofSecond).toBeLessThan(100)
})

const january = test.extend({ settings: { now: '2027-01-05T12:00:00Z' } })

january(
  'the shared picture of a year has a photo or a mood ball for every day, even while entries are loading',
  async ({ diary, person }) => {
    const days = Array.from({ length: 365 }, (_, index) =>
      CalendarDay.addDays(CalendarDay.of(2026, 1, 1), index),
    )
    const [colour] = markerColours
    await addEntries(
      diary,
      days.map((date, index) => ({ id: `${index}`, words: 'Sun', date, mood: green, photos: [colour] })),
    )
    await person.reloads()
    await person.sees('Annual report ready')
    // A dialog that opens by itself ignores taps until the user can have read it.
    await person.waits(1000)
    // The shared picture must wait for entries that aren't loaded yet, instead of showing empty days.
    await diary.stop('SIGKILL')
    await person.taps('View')
    await person.sees('2026 Annual Report')
    const saved = saveSharedPicture(diary, person)
    await person.waits(500)
    await diary.start()
    const picture = await saved
    expect((await openPicture(picture).metadata()).width).toBe(1284 * 3)
    // In the picture of the annual report, the photo of each day is 46 points wide, with round corners.
    expect((await countMarkerPixels(picture))[0]).toBeGreaterThan(365 * 130 ** 2)
    await person.taps('Mood balls')
    // In the picture of the annual report, the mood ball of each day is about 14 points wide.
    expect(await greenPixels(await saveSharedPicture(diary, person))).toBeGreaterThan(365 * 30 ** 2)
    await person.reloads()
    await person.sees('Jan 5')
    await person.waits(1000)
    expect(await person.page.getByText('Annual report ready').count()).toBe(0)
  },
)

test('the shared picture of a month shows its moods, without blurred entries', async ({ diary, person }) => {
  const [sun, secret] = markerColours
  await addEntries(diary, [
    { id: 'a', words: 'Sun', date: CalendarDay.of(2026, 10, 2), mood: green, photos: [sun] },
    {
      id: 'b',
      words: 'Key',
      date: CalendarDay.of(2026, 10, 3),
      mood: orange,
      blur: true,
      photos: [secret],
    },
    { id: 'c', words: 'Fog', date: CalendarDay.of(2026, 9, 29), mood: orange },
    { id: 'd', words: 'Safe', date: CalendarDay.of(2026, 9, 28), mood: green, blur: true },
  ])
  await person.reloads()
  await opensHomeMenu(person)
  await person.taps('Share calendar')
  await person.taps('Calendar style')
  await person.taps('Image only')
  await expect.poll(() => coloursOfBalls(person)).toContain('green')
  const picture = await saveSharedPicture(diary, person)
  const [ofSun = 0, ofSecret = 0] = await countMarkerPixels(picture)
  expect(ofSun).toBeGreaterThan(10_000)
  expect(ofSecret).toBeLessThan(10)
  // In the shared calendar, the face that shows a day's mood is 60 points wide.
  expect(await greenPixels(picture)).toBeGreaterThan(10_000)

  await person.taps('Sep 30, 2026')
  await expect.poll(() => coloursOfBalls(person)).toEqual(['orange'])
})

test('a year’s mood balls belong to the chosen tags, without blurred entries and time capsules', async ({
  diary,
  person,
}) => {
  await addEntries(diary, [
    { id: 'a', words: 'Sun', date: CalendarDay.of(2026, 2, 1), mood: green },
    { id: 'b', words: 'Key', date: CalendarDay.of(2026, 3, 1), mood: orange, blur: true },
    { id: 'c', words: 'Wish', date: CalendarDay.of(2026, 12, 1), mood: orange, isCapsule: true },
    { id: 'd', words: 'Fog', date: CalendarDay.of(2026, 4, 1), mood: orange },
  ])
  const { core, socket } = await connectToCore(diary)
  await core.diaryTagDao.addTags([rowOf.tag('sea')])
  await core.diaryTagRelDao.addTagsToDiaries(['a', 'b', 'c'], ['sea'])
  socket.close()
  await person.reloads()
  await person.taps('Sidebar')
  await person.page.getByRole('button', { name: /^2026/ }).click()
  await person.taps('Mood balls')
  await expect.poll(() => coloursOfBalls(person)).toEqual(['green', 'orange'])
  await person.taps('Tag')
  await person.taps('sea')
  await person.taps('Done')
  await expect.poll(() => coloursOfBalls(person)).toEqual(['green'])

  await person.taps('Display settings')
  await person.page.getByRole('switch', { name: 'Mood balls' }).click()
  await person.sees('Yearly mood balls are turned off')
})
