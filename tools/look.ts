import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { openBrowser, Person, phone } from '../test/person.ts'
import { RunningDiary } from '../test/running_diary.ts'
import { views } from './views.ts'

const folder = join(import.meta.dirname, '../build/look')

/**
 * Writes pictures of every page, in both languages, light, dark and for somebody who has set the device to letters
 * twice as large, on a narrow phone: build/look/<page>-<language>-<look>.png
 */
export async function run(wanted: readonly string[]): Promise<void> {
  await rm(folder, { recursive: true, force: true })
  await mkdir(folder, { recursive: true })
  const browser = await openBrowser()
  const shown = Object.entries(views).filter(([name]) => !wanted.length || wanted.includes(name))
  const kinds = (['en', 'zh'] as const).flatMap((language) =>
    (['light', 'dark', 'large'] as const).map((look) => ({ language, look })),
  )
  await Promise.all(
    kinds.map(async ({ language, look }) => {
      const diary = await RunningDiary.start({ now: '2026-10-24T21:36:00+08:00' })
      const colorScheme = look === 'dark' ? 'dark' : 'light'
      const viewport = { width: look === 'large' ? 320 : 390, height: 844 }
      const context = await browser.newContext({ ...phone, viewport, locale: language, colorScheme })
      context.setDefaultTimeout(60_000)
      for (const [name, open] of shown) {
        const person = new Person(await context.newPage())
        if (look === 'large') await setLetters(person.page, 32)
        await person.opens(diary)
        await open(person, language)
        // Whatever slides has arrived, and letters and pictures are there.
        await person.page.waitForTimeout(500)
        await person.page.evaluate(() => document.fonts.ready)
        const path = join(folder, `${name}-${language}-${look}.png`)
        await person.page.screenshot({ path })
        console.log(path)
        await person.page.close()
      }
      await diary.remove()
    }),
  )
  await browser.close()
}

/** What the device's own settings do: a page cannot tell it from its own style. */
async function setLetters(page: Page, standard: number): Promise<void> {
  const device = await page.context().newCDPSession(page)
  await device.send('Page.setFontSizes', { fontSizes: { standard } })
}
