import { expect, onTestFinished, test } from 'vitest'
import type { Remote } from '#common/calls/remote.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Api } from '#core/api.ts'
import { connectToCore } from './connect_to_core.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { RunningDiary } from './running_diary.ts'

/** Starts a diary whose clock shows a Saturday. A tap on an entry opens its detail page, not the editor. */
async function opensDiary(fill?: (core: Remote<Api>) => Promise<void>) {
  const diary = await RunningDiary.start({ now: '2026-10-24T21:36:00+08:00' })
  onTestFinished(() => diary.remove())
  const { core, socket } = await connectToCore(diary)
  await core.settings.put(
    'diary_preference',
    DiaryConfig.toJsonText(DiaryConfig.of({ locale: 'en', agreePrivacy: true, showDiaryDetail: true })),
  )
  await fill?.(core)
  socket.close()
  const browser = await (await openBrowser()).newContext({
    ...phoneOptions,
    locale: 'en-GB',
    reducedMotion: 'reduce',
  })
  onTestFinished(() => browser.close())
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  return { diary, person }
}

async function writesEntry(person: Person, words: string, by = 'Add diary'): Promise<void> {
  await person.taps(by)
  await person.page.locator('[contenteditable]:focus').waitFor()
  await person.page.keyboard.type(words)
  await person.taps('Save')
  await person.page.getByRole('textbox').waitFor({ state: 'hidden' })
}

/** Returns the texts of the entry cards from top to bottom, without the entries that every new diary contains. */
const cards = ({ page }: Person) =>
  page
    .locator('article')
    .allInnerTexts()
    .then((texts) => texts.flatMap((text) => /\b(Rain|Sun|Snow)\b.*/.exec(text)?.[0] ?? []))

const listsCards = (person: Person, ...words: string[]) => expect.poll(() => cards(person)).toEqual(words)

async function choosesList(person: Person, mode: string): Promise<void> {
  await person.taps('Sidebar')
  await person.taps(mode)
  await person.page.getByRole('dialog').waitFor({ state: 'detached' })
}

async function pullsList(person: Person, from: number, to: number): Promise<void> {
  // The hint that an earlier pull on the list has shown may still be disappearing.
  await person.waitsForRest()
  await person.drags([195, from], [195, to])
}

test('entries are listed by day, in the calendar and all together, and the list is the same after a restart', async () => {
  const { diary, person } = await opensDiary()
  const { page } = person
  await writesEntry(person, 'Rain')
  await person.taps('Oct 24 Sat')
  await person.taps('Oct 22, 2026')
  await listsCards(person)
  await writesEntry(person, 'Sun')
  await listsCards(person, 'Sun')
  await person.taps('Oct 24, 2026')
  await listsCards(person, 'Rain')
  await person.taps('Oct 24 Sat')
  await pullsList(person, 300, 500)
  await listsCards(person, 'Sun')
  await pullsList(person, 600, 400)
  await listsCards(person, 'Rain')
  await pullsList(person, 300, 500)
  await listsCards(person, 'Sun')
  await person.taps('Today')
  await listsCards(person, 'Rain')
  await choosesList(person, 'All diaries')
  await listsCards(person, 'Rain', 'Sun')

  await person.taps('Rain')
  await writesEntry(person, ' at last', 'Edit')
  await person.sees('Rain at last')
  await person.drags([330, 400], [60, 404])
  await person.sees('There is an ancient Chinese poem')
  await person.goesBack()
  await listsCards(person, 'Rain at last', 'Sun')

  const card = (words: string) => page.locator('article', { hasText: words })
  await card('Rain at').getByRole('button', { name: 'More' }).click()
  await person.taps('Blur')
  await expect.poll(() => card('Rain at').locator('[inert]').count()).toBe(1)
  await card('Sun').getByRole('button', { name: 'More' }).click()
  await person.taps('Delete')
  await listsCards(person, 'Rain at last')

  await diary.stop()
  await diary.start()
  await person.reloads()
  await person.sees('All diaries')
  await listsCards(person, 'Rain at last')
  expect(await card('Rain at').locator('[inert]').count()).toBe(1)
})

test('the list keeps its position when the phone is rotated, and when the user returns from an entry', async () => {
  const { person } = await opensDiary(async ({ diaryPieceDao }) => {
    const [any] = await diaryPieceDao.getDiaries()
    const lines = Array.from({ length: 90 }, (_, line) => `${line}. ${'rain '.repeat(16)}`)
    const event = JSON.stringify([{ insert: `${lines.join('\n')}\n` }])
    await diaryPieceDao.saveDiary(
      { ...(any as Diary), id: 'rain', event, date: CalendarDay.of(2026, 10, 24) },
      null,
    )
  })
  const { page } = person
  const firstVisibleLine = () =>
    page.evaluate(() => {
      const lines = [...document.querySelectorAll('article p')]
      const line = lines.find((line) => line.getBoundingClientRect().top > 60)
      return {
        words: line?.textContent?.slice(0, 6),
        top: Math.round(line?.getBoundingClientRect().top ?? 0),
      }
    })
  /** Returns the first visible line once the list has stopped scrolling. */
  const firstLineAtRest = async () => {
    await person.waitsForRest()
    return firstVisibleLine()
  }
  await person.sees('rain rain')
  const first = await firstLineAtRest()
  // A swipe that starts on a floating button scrolls the list too.
  const { x = 0, y = 0 } = (await page.getByRole('button', { name: 'Add diary' }).boundingBox()) ?? {}
  await person.drags([x + 20, y + 20], [x + 20, 150], 5)
  expect(await firstLineAtRest()).not.toEqual(first)
  for (let times = 0; times < 2; times++) await person.drags([195, 700], [195, 150], 5)
  // The button for a new entry can be tapped as soon as the user scrolls back, even while the list still moves.
  await person.drags([195, 200], [195, 700], 4)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.locator('[contenteditable]:focus').waitFor()
  await person.goesBack()
  const read = await firstLineAtRest()
  expect(read.words).not.toBe(first.words)

  await page.setViewportSize({ width: 844, height: 390 })
  await firstLineAtRest()
  const words = page.getByText(read.words ?? '').first()
  expect((await words.boundingBox())?.y).toBeLessThan(200)
  await page.setViewportSize({ width: 390, height: 844 })
  await expect.poll(firstVisibleLine).toEqual(read)

  await page.touchscreen.tap(195, 400)
  await page.getByRole('button', { name: 'Edit' }).waitFor()
  await person.goesBack()
  await expect.poll(firstVisibleLine).toEqual(read)
})

test('without the detail page, a tap on a card opens the editor', async () => {
  const { person } = await opensDiary()
  await writesEntry(person, 'Rain')
  await person.opensSettings('Appearance', 'Diary card')
  await person.page.getByRole('switch', { name: 'Detail page' }).click()
  await person.goesHome()
  await person.page.locator('article').getByText('Rain', { exact: true }).click()
  await person.page.getByRole('textbox').getByText('Rain').waitFor()
})

test('a new entry is visible at once, even below long pinned ones, and the next can be created with one tap', async () => {
  const { person } = await opensDiary()
  const { page } = person
  await writesEntry(person, 'Rain\n'.repeat(40))
  await page.locator('article').first().click({ button: 'right' })
  await person.taps('Pin')
  await person.page.getByRole('dialog').waitFor({ state: 'detached' })
  for (const words of ['Sun', 'Snow']) {
    await writesEntry(person, words)
    const card = page.locator('article', { hasText: words })
    await expect.poll(async () => (await card.boundingBox())?.y).toBeLessThan(400)
  }
  // The list also scrolls without the user, for example when something above the visible entries grows. This must not hide the
  // button for a new entry.
  await person.waitsForRest()
  const moveBy = (way: number) =>
    page.evaluate(
      (way) => document.querySelector('article')?.closest('[data-scrolls]')?.scrollBy(0, way),
      way,
    )
  await moveBy(-200)
  await moveBy(60)
  await person.waitsForRest()
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
})

test('the button for a new entry comes back when a long entry is deleted', async () => {
  const { person } = await opensDiary()
  const { page } = person
  await writesEntry(person, 'Rain\n'.repeat(60))
  await pullsList(person, 700, 200)
  await page.getByRole('button', { name: 'Add diary' }).waitFor({ state: 'hidden' })
  await page.mouse.click(195, 300, { button: 'right' })
  await person.taps('Delete')
  await person.taps('Add diary')
})

test('a task can be ticked off on its card', async () => {
  const { person } = await opensDiary()
  const { page } = person
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
  await person.pastes({ 'text/html': '<ul><li><input type="checkbox"> Rain coat</li></ul>' })
  await person.taps('Save')
  const line = page.locator('article p', { hasText: 'Rain coat' })
  await line.click({ position: { x: 9, y: 13 } })
  await page.getByRole('checkbox', { name: 'Rain coat', checked: true }).waitFor()
})
