import type { BrowserContext } from 'playwright-core'
import { expect } from 'vitest'
import { test } from './journey.ts'
import { Person } from './person.ts'
import { photo } from './photo.ts'
import type { RunningDiary } from './running_diary.ts'
import { begins, crash, entriesOf, photosOf, text } from './writer.ts'

/** Another window of the same browser, with the cursor in that entry. */
async function opensElsewhere(browser: BrowserContext, diary: RunningDiary, entry: string): Promise<Person> {
  const other = new Person(await browser.newPage())
  await other.opens(diary)
  await other.taps(entry)
  await other.page.getByRole('textbox').focus()
  return other
}

const lastWords: readonly {
  readonly how: string
  readonly end: (person: Person, diary: RunningDiary) => Promise<unknown>
}[] = [
  {
    how: 'is closed in the second in which the core ends',
    async end({ page }, diary) {
      await diary.stop('SIGKILL')
      const closed = page.waitForEvent('close')
      await page.close({ runBeforeUnload: true })
      await closed
    },
  },
  {
    how: 'is loaded anew while the core answers nothing',
    async end({ page }, diary) {
      diary.hang()
      await page.reload({ timeout: 1000 }).catch(() => {})
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'breaks down while the core answers nothing',
    async end(person, diary) {
      diary.hang()
      await person.pauses(1500)
      await crash(person.page)
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'breaks down before the hand has rested',
    async end(person) {
      await person.pauses(300)
      await crash(person.page)
    },
  },
]

test.for(lastWords)(
  'all words are there, once, after a page that $how',
  async ({ end }, { person, browser, diary }) => {
    const { page } = person
    page.on('dialog', (question) => void question.accept())
    await begins(person, diary, 'Before')
    await person.adds('Album', await photo('#57a'))
    await page.getByRole('button', { name: 'Delete' }).waitFor()
    await page.getByRole('textbox').focus()
    await page.keyboard.type(' and after')
    await end(person, diary)
    await diary.stop('SIGKILL')
    await diary.start()
    const next = new Person(await browser.newPage())
    await next.opens(diary)
    await next.sees('Before and after')
    await expect.poll(() => photosOf(diary)).toHaveLength(1)
    expect(entriesOf(diary)).toEqual([text('Before and after')])
  },
)

test('words that a window could not save before another one took the diary are there when it is closed', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Before')
  const other = new Person(await browser.newPage())
  // The diary is taken over in the second in which these are written.
  await page.routeWebSocket(/./, () => {})
  diary.hang()
  await page.keyboard.type(' and after')
  await person.pauses(300)
  await diary.stop('SIGKILL')
  await diary.start()
  await other.opens(diary)
  await other.sees('Before')
  await page.close()
  await other.sees('Before and after')
  expect(entriesOf(diary)).toEqual([text('Before and after')])
})

test('words of a page that sleeps while another one writes on stand in the entry once', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await begins(person, diary, 'Lake')
  // From now on it hears of no new core until it wakes up.
  await page.evaluate(() => {
    const { WebSocket } = window
    const ends: ((event: CloseEvent) => void)[] = []
    class AsleepSocket {
      addEventListener(type: string, end: (event: CloseEvent) => void) {
        if (type === 'close') ends.push(end)
      }
    }
    const wakeUp = () => {
      Object.assign(window, { WebSocket })
      for (const end of ends) end(new CloseEvent('close'))
    }
    Object.assign(window, { wakeUp, WebSocket: AsleepSocket })
  })
  await diary.stop('SIGKILL')
  await page.keyboard.type(' at night')
  await person.pauses(1500)
  await diary.start()
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.presses('Home')
  await other.page.keyboard.type('The ')
  await other.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('The Lake')])
  await page.evaluate(() => (window as unknown as { wakeUp(): void }).wakeUp())
  await expect.poll(() => entriesOf(diary)).toEqual([text('The Lake at night')])
})

test('who goes on in an entry that was written on in another window loses no word of either', async ({
  person,
  browser,
  diary,
}) => {
  await begins(person, diary, 'Lake')
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.page.keyboard.type(' in the rain')
  await other.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('Lake in the rain')])

  await person.page.bringToFront()
  await person.taps('Use it here')
  const shown = person.page.getByRole('textbox')
  await shown.focus()
  await person.presses('Home')
  await person.page.keyboard.type('The ')
  await expect.poll(() => shown.innerText()).toBe('The Lake in the rain')
  await person.page.keyboard.type('old ')
  await person.taps('Save')
  await expect.poll(() => entriesOf(diary)).toEqual([text('The old Lake in the rain')])
})
