import { expect, onTestFinished } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { test } from './end_to_end.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { RunningDiary } from './running_diary.ts'

async function opensPicker(person: Person, picker: string): Promise<void> {
  await person.opensGallery()
  for (const name of ['NavigationHelper', picker]) await person.taps(name)
  await person.page.getByRole('dialog').waitFor()
}

/** A test with animations, which are off in most tests. */
const inMotion = test.extend({ motion: 'no-preference' })

const seesResult = (person: Person, answer: unknown) => person.sees(`→ ${JSON.stringify(answer)}`)

const wheel = ({ page }: Person, name: string) => page.getByRole('listbox', { name, exact: true })

/** Expects these rows to be chosen, one on each wheel of a picker. Waits for it, because the wheels may still be turning. */
async function seesChosenRows(person: Person, ...texts: string[]): Promise<void> {
  const chosen = person.page.getByRole('dialog').getByRole('option', { selected: true })
  await expect.poll(() => chosen.allInnerTexts()).toEqual(texts)
}

async function middleOf(person: Person, name: string): Promise<[x: number, y: number]> {
  // Waits until the sheet with the wheels has slid in.
  await wheel(person, name).hover()
  const { x = 0, y = 0, width = 0, height = 0 } = (await wheel(person, name).boundingBox()) ?? {}
  return [x + width / 2, y + height / 2]
}

inMotion(
  'a wheel can be thrown by a finger, dragged by the mouse, and turned row by row by the mouse wheel',
  async ({ person }) => {
    const { page } = person
    await opensPicker(person, 'showAppDatePicker · 5/5/1995')
    const chosen = wheel(person, 'day').getByRole('option', { selected: true })
    const shown = async () => Number(await chosen.innerText())
    const row = 32
    const [x, y] = await middleOf(person, 'day')

    // Drags the wheel so far that the row under the finger is no longer rendered.
    await person.drags([x, y], [x, y - 200], 30)
    await expect.poll(shown).toBeGreaterThan(5 + 200 / row + 1)
    await person.waitsForRest()
    const thrown = await shown()

    // Dragging down must turn the wheel, although it also closes sheets.
    const rows = 3
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.mouse.move(x, y + rows * row + 3, { steps: 12 })
    await person.waits(150)
    await page.mouse.up()
    await expect.poll(shown).toBe(thrown - rows)
    await person.waitsForRest()

    await page.mouse.wheel(0, 100)
    await expect.poll(shown).toBe(thrown - rows + 1)
    await person.taps('Ok')
    await seesResult(person, CalendarDay.of(1995, 5, thrown - rows + 1))
  },
)

test('a tapped row is chosen, even if Ok is tapped at once', async ({ person }) => {
  const { page } = person
  await opensPicker(person, 'showAppDatePicker · 5/5/1995')
  const [x, y] = await middleOf(person, 'Year')
  const ok = await page.getByRole('button', { name: 'Ok', exact: true }).boundingBox()
  await page.mouse.click(x, y + 2 * 32)
  await page.mouse.click((ok?.x ?? 0) + 20, (ok?.y ?? 0) + 10)
  await seesResult(person, CalendarDay.of(1997, 5, 5))
})

for (const reducedMotion of ['no-preference', 'reduce'] as const) {
  test(`Ok returns the date that the wheels show, and the phone vibrates with each row (motion: ${reducedMotion})`, async ({
    person,
  }) => {
    const { page } = person
    await page.emulateMedia({ reducedMotion })
    await opensPicker(person, 'showAppDatePicker · 5/5/1995')
    // The picker's initial day is older than the days that can be chosen otherwise.
    await seesChosenRows(person, 'May', '5', '1995')
    await page.evaluate(() => {
      const ticks: unknown[] = []
      Object.assign(window, { ticks })
      navigator.vibrate = (time) => ticks.push(time) > 0
    })
    const turns = async (name: string, key: string, rows = 1) => {
      await wheel(person, name).focus()
      for (let row = 0; row < rows; row++) await person.presses(key)
    }
    await turns('Year', 'ArrowDown')
    await seesChosenRows(person, 'May', '5', '1996')
    await turns('day', 'ArrowUp', 5)
    await seesChosenRows(person, 'May', '31', '1996')
    await turns('Month', 'ArrowUp')
    // 31 April doesn't exist, so the wheel turns back to 30. Taps during that must not stop it.
    const [x, y] = await middleOf(person, 'day')
    for (let touch = 0; touch < 4; touch++) await page.touchscreen.tap(x, y)
    await seesChosenRows(person, 'April', '30', '1996')
    expect(await page.evaluate('ticks.length')).toBeGreaterThan(2)
    await person.taps('Ok')
    await seesResult(person, CalendarDay.of(1996, 4, 30))
  })
}

test('date pickers are right around a day of 25 hours', async () => {
  // In New York the clocks went back on 3 November 2024, so that day had 25 hours.
  const diary = await RunningDiary.start({ now: '2024-11-05T09:00:00-05:00' })
  onTestFinished(() => diary.remove())
  const zone = { locale: 'en-US', timezoneId: 'America/New_York' }
  const browser = await (await openBrowser()).newContext({ ...phoneOptions, ...zone })
  onTestFinished(() => browser.close())
  const person = new Person(await browser.newPage())
  await person.opens(diary)

  const cases: [keys: string[], shown: string, button: string, day: number][] = [
    [['ArrowUp', 'ArrowUp'], '3', '+1D', 4],
    [['ArrowUp'], '4', '-1D', 3],
    [['ArrowUp', 'ArrowDown'], '5', 'Ok', 5],
    [[], '5', 'Today', 5],
  ]
  for (const [keys, shown, button, day] of cases) {
    await opensPicker(person, 'showAppDatePicker')
    await wheel(person, 'day').focus()
    for (const key of keys) await person.presses(key)
    await seesChosenRows(person, 'November', shown, '2024')
    await person.taps(button)
    await seesResult(person, CalendarDay.of(2024, 11, day))
    await person.reloads()
  }

  // If the user closes the time picker without a choice, the time is 8:00 in the morning.
  await opensPicker(person, 'showDateTimePicker')
  await person.taps('Ok')
  await wheel(person, 'Hour').waitFor()
  await person.presses('Escape')
  await seesResult(person, Date.parse('2024-11-06T08:00-05:00'))
  await person.reloads()

  await opensPicker(person, 'showDateTimePicker')
  await person.taps('Ok')
  for (const name of ['Hour', 'Minute']) {
    await wheel(person, name).focus()
    await person.presses('ArrowDown')
  }
  await person.taps('Ok')
  await seesResult(person, Date.parse('2024-11-06T01:01-05:00'))
})

test('a colour keeps its hue when it becomes grey, and a saved colour can be chosen again', async ({
  person,
}) => {
  const { page } = person
  await opensPicker(person, 'pickColor')
  await person.waits(600)
  const rgb = page.getByRole('textbox', { name: 'RGB' })
  await rgb.fill('808080')
  await page.getByRole('slider', { name: 'Hue' }).fill('200')
  const area = await page.getByRole('slider', { name: 'Saturation' }).boundingBox()
  const { x = 0, y = 0, width = 0, height = 0 } = area ?? {}
  // Drags in the colour field from the grey in the middle of the left edge to the pure colour in the corner, and slightly
  // beyond it.
  await person.drags([x + 2, y + height / 2], [x + width + 9, y - 9])
  expect(await rgb.inputValue()).toBe('00AAFF')
  await rgb.fill('f8')
  expect(await rgb.inputValue()).toBe('F8')
  await rgb.fill('#80ff0000-12')
  expect(await rgb.inputValue()).toBe('#80FF0000')
  expect(await page.getByRole('textbox', { name: 'Alpha' }).inputValue()).toBe('80')
  await person.taps('Add')
  await person.taps('Undo')
  expect(await rgb.inputValue()).toBe('2196F3')
  await page.getByTitle('#80ff0000').click()
  await person.taps('Done')
  await seesResult(person, 0x80ff0000)

  await person.taps('pickColor')
  const kept = page.getByTitle('#80ff0000')
  // Wait, because a second tap just after a page or dialog has opened is ignored.
  await person.waits(600)
  await kept.dblclick()
  await kept.waitFor({ state: 'detached' })
  expect(await rgb.inputValue()).toBe('2196F3')
})
