import { readdir, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished } from 'vitest'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { test } from './journey.ts'
import { PagesOfTheWeb } from './pages_of_the_web.ts'
import type { Person } from './person.ts'
import { photo } from './photo.ts'
import { open, rareColours, rarePixels, savePicture } from './saved_picture.ts'
import { writtenBefore } from './written_before.ts'

const holdsCard = ({ page }: Person, words: string) =>
  page.locator('article', { hasText: words }).click({ button: 'right', position: { x: 9, y: 9 } })

const opensHomeMenu = ({ page }: Person) =>
  page.locator('header').getByRole('button', { name: 'More' }).click()

test('an entry leaves whole, with every photo, however tall its picture is', async ({ diary, person }) => {
  const words = Array.from({ length: 850 }, (_, line) => `The lake was there again, ${line}.`).join('\n')
  const date = TimeHelper.getUtcDate()
  const web = await PagesOfTheWeb.start({
    '/sea.jpg': async (_, answer) =>
      answer.writeHead(200, { 'Content-Type': 'image/jpeg' }).end((await photo(rareColours[4])).buffer),
  })
  onTestFinished(() => web.close())
  const photos = [...rareColours.slice(0, 4), web.address('/sea.jpg')]
  await writtenBefore(diary, [{ id: 'lake', words, date, photos }])
  await person.reloads()
  await holdsCard(person, 'The lake was')
  await person.taps('Share')
  await person.sees('via CalvorinDiary')
  const picture = await savePicture(diary, person)
  const { width, height } = await open(picture).metadata()
  expect(width).toBe(390 * 3)
  // More rows than a canvas has.
  expect(height).toBeGreaterThan(65_536)
  expect(Math.min(...(await rarePixels(picture)))).toBeGreaterThan(90_000)
})

test('nobody reads a blurred entry in its picture, and what could not be saved was not', async ({
  diary,
  person,
}) => {
  const words = 'She told me where the key lies.'
  const date = TimeHelper.getUtcDate()
  await writtenBefore(diary, [
    { id: 'secret', words, date, blur: true, photos: rareColours },
    { id: 'open', words: 'Rain', date },
  ])
  await person.reloads()
  await holdsCard(person, words)
  await person.taps('Share')
  await person.sees('via CalvorinDiary')
  const [one, other] = [await savePicture(diary, person), await savePicture(diary, person)]
  // The letters below the blur are others each time: whoever tries words finds none.
  expect(one.equals(other)).toBe(false)
  expect(Math.max(...(await rarePixels(one)))).toBeLessThan(100)

  await rm(join(diary.home, 'album'), { recursive: true })
  await writeFile(join(diary.home, 'album'), 'no folder')
  await person.page.getByRole('button', { name: 'Save', exact: true }).click()
  await person.sees('Failed to share image')
  expect(await readdir(join(diary.home, 'tmp/picked'))).toEqual([])
  await person.goesBack()

  // Among several it stays at home.
  await opensHomeMenu(person)
  await person.taps('Share current page')
  await person.sees('via CalvorinDiary')
  const cards = person.page.locator('main:not([inert]) article')
  await expect
    .poll(() => cards.allInnerTexts())
    .toEqual(expect.arrayContaining([expect.stringMatching('Rain')]))
  expect((await cards.allInnerTexts()).join()).not.toContain('key')
})

const october = test.extend({ settings: { now: '2026-10-24T12:00:00Z' } })

october(
  'one day of several years leaves as one picture, without what is blurred',
  async ({ diary, person }) => {
    const [first, second, , , third] = rareColours
    await writtenBefore(diary, [
      { id: 'a', words: 'Rain', date: DayMs.of(2026, 10, 24), photos: [first] },
      { id: 'b', words: 'Key', date: DayMs.of(2025, 10, 24), blur: true, photos: [second] },
      { id: 'c', words: 'Sun', date: DayMs.of(2023, 10, 24), photos: [third] },
    ])
    await person.reloads()
    await person.taps('Sidebar')
    await person.taps('Five-year diary')
    await person.sees('Sun')
    await opensHomeMenu(person)
    await person.taps('Share current page')
    await person.sees('via CalvorinDiary·Five-year diary')
    const [ofFirst = 0, ofSecond = 0, , , ofThird = 0] = await rarePixels(await savePicture(diary, person))
    expect(Math.min(ofFirst, ofThird)).toBeGreaterThan(100_000)
    expect(ofSecond).toBeLessThan(100)
  },
)

const january = test.extend({ settings: { now: '2027-01-05T12:00:00Z' } })

january('a year leaves with a photo for each of its days, on the first try', async ({ diary, person }) => {
  const days = Array.from({ length: 365 }, (_, index) => DayMs.addDays(DayMs.of(2026, 1, 1), index))
  const [colour] = rareColours
  await writtenBefore(
    diary,
    days.map((date, index) => ({ id: `${index}`, words: 'Sun', date, photos: [colour] })),
  )
  await person.reloads()
  await person.sees('Annual report ready')
  // Nobody answers what they have not read.
  await person.pauses(1000)
  await person.taps('View')
  await person.sees('2026 Annual Report')
  const picture = await savePicture(diary, person)
  expect((await open(picture).metadata()).width).toBe(1284 * 3)
  // Each is 46 points wide, with round corners.
  expect((await rarePixels(picture))[0]).toBeGreaterThan(365 * 130 ** 2)
  await person.reloads()
  await person.sees('Jan 5')
  await person.pauses(1000)
  expect(await person.page.getByText('Annual report ready').count()).toBe(0)
})

january('a month leaves with its moods, and without what is blurred', async ({ diary, person }) => {
  const [sun, secret] = rareColours
  const mood = 'assets/images/g_smile.png'
  await writtenBefore(diary, [
    { id: 'a', words: 'Sun', date: DayMs.of(2027, 1, 2), mood, photos: [sun] },
    { id: 'b', words: 'Key', date: DayMs.of(2027, 1, 3), mood, blur: true, photos: [secret] },
  ])
  await person.reloads()
  await opensHomeMenu(person)
  await person.taps('Share calendar')
  await person.taps('Calendar style')
  await person.taps('Image only')
  // The balls are drawn when they have come to rest.
  const isDrawn = (canvas: HTMLCanvasElement) =>
    canvas
      .getContext('2d')
      ?.getImageData(0, 0, canvas.width, canvas.height)
      .data.some((part) => part > 0)
  await expect.poll(() => person.page.locator('canvas').last().evaluate(isDrawn)).toBe(true)
  const picture = await savePicture(diary, person)
  const [ofSun = 0, ofSecret = 0] = await rarePixels(picture)
  expect(ofSun).toBeGreaterThan(10_000)
  expect(ofSecret).toBeLessThan(10)
  const points = await open(picture).removeAlpha().raw().toBuffer()
  let green = 0
  for (let at = 0; at < points.length; at += 3)
    if ((points[at + 1] ?? 0) - Math.max(points[at] ?? 0, points[at + 2] ?? 0) > 30) green++
  // Two faces, each of 60 points.
  expect(green).toBeGreaterThan(20_000)
})
