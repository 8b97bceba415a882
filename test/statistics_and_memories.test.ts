import { expect } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { addEntries } from './add_entries.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

const cardTexts = ({ page }: Person) =>
  page
    .getByRole('article')
    .locator('visible=true')
    .allInnerTexts()
    .then((cards) => cards.flatMap((card) => /Rain|Sun|Snow/.exec(card)?.[0] ?? []))

test('tapping a number in the statistics lists the entries that it counts', async ({ diary, person }) => {
  const day = (month: number, date: number) => CalendarDay.of(2026, month, date)
  await addEntries(diary, [
    { id: 'a', words: 'Rain', date: day(10, 1), mood: '🌧', location: 'Pier' },
    { id: 'b', words: 'Sun', date: day(10, 31), mood: '🌱', location: 'Pier' },
    // An entry that mentions the place in its text isn't counted for the place.
    { id: 'c', words: 'Snow on the Pier', date: day(10, 31), location: 'Lake' },
    { id: 'd', words: 'Rain before', date: day(9, 30), mood: '🌧', location: 'Pier' },
  ])
  await person.reloads()
  const { page } = person
  await person.taps('Statistical')
  const lists = (...words: string[]) => expect.poll(() => cardTexts(person)).toEqual(words)

  // Taps the bar of the month's last day in the word count chart.
  await person.waitsForRest()
  const bars = await page.getByRole('slider', { name: 'Word count' }).boundingBox()
  if (bars) await page.touchscreen.tap(bars.x + bars.width - 3, bars.y + bars.height / 2)
  await person.sees('19 Word(s)')
  await page.getByRole('button', { name: '19 Word(s)' }).click()
  await lists('Sun', 'Snow')
  await person.goesBack()
  await page.getByRole('button', { name: 'Pier 2' }).click()
  await lists('Sun', 'Rain')
  await person.goesBack()
  await page.getByRole('button', { name: '🌧 1' }).click()
  await lists('Rain')
  await person.goesBack()
  await person.taps('Yearly')
  await page.getByRole('button', { name: '🌧 2' }).click()
  await lists('Rain', 'Rain')
  await person.goesBack()

  // While the statistics are still loading, the page mustn't show zeros.
  await person.goesHome()
  await diary.stop('SIGKILL')
  await person.taps('Statistical')
  await person.sees('Monthly')
  const none = page.getByText('0', { exact: true }).locator('visible=true')
  await person.waitsForRest()
  expect(await none.count()).toBe(0)
  await diary.start()
  await expect.poll(() => none.count()).toBeGreaterThan(0)
})

test('the random memories continue where they were after a card is blurred or deleted', async ({
  diary,
  person,
}) => {
  const { page } = person
  const days = Array.from({ length: 6 }, (_, index) => CalendarDay.of(2025, 6, index + 1))
  await addEntries(
    diary,
    days.map((date, index) => ({ id: `${index}`, words: `Old day ${index}`, date, blur: index === 5 })),
  )
  await person.reloads()
  await person.taps('Sidebar')
  await person.taps('Random memory')
  await person.taps('Filter')
  await person.taps('This year')
  await person.taps('Confirm')
  // The entries of this test are older. Only the three entries that every new diary contains are from this year.
  await person.taps('Filter')
  await person.taps('Unlimited')
  const top = page.locator('[data-top]')
  const ofThisYear = await top.elementHandle()
  await person.taps('Confirm')
  await ofThisYear?.waitForElementState('hidden')
  const seenCards: string[] = []
  const seesNextCard = async () => {
    const words = () => top.innerText({ timeout: 2000 }).catch(() => '')
    await expect.poll(async () => seenCards.includes(await words())).toBe(false)
    seenCards.push(await words())
  }
  await seesNextCard()
  // A card that is dragged only a short way returns to its place.
  await person.drags([195, 400], [230, 400])
  await person.waitsForRest()
  expect(await top.innerText()).toBe(seenCards[0])

  await person.drags([195, 400], [60, 420])
  await seesNextCard()
  await top.locator('article').click({ button: 'right', position: { x: 9, y: 9 } })
  await person.taps('Blur')
  // No user can drag the card before the menu has closed.
  await person.waitsForRest()
  await person.drags([195, 400], [195, 340])
  await seesNextCard()
  await top.locator('article').click({ button: 'right', position: { x: 9, y: 9 } })
  await person.taps('Delete')
  await seesNextCard()
  for (let card = seenCards.length; card < 8; card++) {
    await person.taps('Next memory')
    await seesNextCard()
  }
  await person.taps('Next memory')
  await person.sees('More valuable is now')
  // Eight cards were shown: the three entries that every new diary contains, and the five of this test that aren't blurred.
  expect(new Set(seenCards).size).toBe(8)
  expect(seenCards.filter((words) => words.includes('Old day 5'))).toEqual([])
  await person.taps('Other memories')
  await top.locator('article').waitFor()
})
