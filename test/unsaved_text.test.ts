import type { BrowserContext } from 'playwright-core'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'
import { beginsEntry, crashPage, storedEntries, storedPhotoPaths, storedText } from './stored_entries.ts'

/** Opens an entry in another window of the same browser, with the cursor in its text. */
async function opensElsewhere(browser: BrowserContext, diary: RunningDiary, entry: string): Promise<Person> {
  const other = new Person(await browser.newPage())
  await other.opens(diary)
  await other.taps(entry)
  await other.page.getByRole('textbox').focus()
  return other
}

const pageEnds: readonly {
  readonly how: string
  readonly end: (person: Person, diary: RunningDiary) => Promise<unknown>
}[] = [
  {
    how: 'is closed just after the core was killed',
    async end({ page }, diary) {
      await diary.stop('SIGKILL')
      const closed = page.waitForEvent('close')
      await page.close({ runBeforeUnload: true })
      await closed
    },
  },
  {
    how: 'is reloaded while the core does not answer',
    async end({ page }, diary) {
      diary.hang()
      await page.reload({ timeout: 1000 }).catch(() => {})
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'crashes while the core does not answer',
    async end(person, diary) {
      diary.hang()
      await person.waits(1500)
      await crashPage(person.page)
      await diary.stop('SIGKILL')
    },
  },
  {
    how: 'crashes before the text is saved',
    async end(person) {
      await person.waits(300)
      await crashPage(person.page)
    },
  },
]

test.for(pageEnds)(
  'no text is lost or doubled when a page $how',
  async ({ end }, { person, browser, diary }) => {
    const { page } = person
    page.on('dialog', (question) => void question.accept())
    await beginsEntry(person, diary, 'Before')
    await person.addsPhotos('Album', await createSolidColourPhoto('#57a'))
    await page.getByRole('button', { name: 'Delete' }).waitFor()
    await page.getByRole('textbox').focus()
    await page.keyboard.type(' and after')
    await end(person, diary)
    await diary.stop('SIGKILL')
    await diary.start()
    const next = new Person(await browser.newPage())
    await next.opens(diary)
    await next.sees('Before and after')
    await expect.poll(() => storedPhotoPaths(diary)).toHaveLength(1)
    expect(storedEntries(diary)).toEqual([storedText('Before and after')])
  },
)

test('text that a window could not save before another one took over the diary is saved when that window is closed', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Before')
  const other = new Person(await browser.newPage())
  // The text is typed just before the other window takes over the diary.
  await page.routeWebSocket(/./, () => {})
  diary.hang()
  await page.keyboard.type(' and after')
  await person.waits(300)
  await diary.stop('SIGKILL')
  await diary.start()
  await other.opens(diary)
  await other.sees('Before')
  await page.close()
  await other.sees('Before and after')
  expect(storedEntries(diary)).toEqual([storedText('Before and after')])
})

test('text of a suspended page is merged once into an entry that another page has changed', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Lake')
  // From now on the page can't connect to a new core, until `wakeUp` is called.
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
  await person.waits(1500)
  await diary.start()
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.presses('Home')
  await other.page.keyboard.type('The ')
  await other.taps('Save')
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('The Lake')])
  await page.evaluate(() => (window as unknown as { wakeUp(): void }).wakeUp())
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('The Lake at night')])
})

test('an entry that is edited in two windows by turns keeps the text of both', async ({
  person,
  browser,
  diary,
}) => {
  await beginsEntry(person, diary, 'Lake')
  const other = await opensElsewhere(browser, diary, 'Lake')
  await other.page.keyboard.type(' in the rain')
  await other.taps('Save')
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('Lake in the rain')])

  await person.page.bringToFront()
  await person.taps('Use it here')
  const shown = person.page.getByRole('textbox')
  await shown.focus()
  await person.presses('Home')
  await person.page.keyboard.type('The ')
  await expect.poll(() => shown.innerText()).toBe('The Lake in the rain')
  await person.page.keyboard.type('old ')
  await person.taps('Save')
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('The old Lake in the rain')])
})
