import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'

const lost = 'The diary has stopped.'

test('a second tab takes over the diary, and the first one can take it back', async ({
  diary,
  browser,
  person,
}) => {
  await person.opensSettings('Appearance')
  const second = new Person(await browser.newPage())
  await second.opens(diary)
  await second.sees('Try drag down current page')
  await person.sees('The diary is open in another tab')

  await person.taps('Use it here')
  await second.sees('The diary is open in another tab')
  await person.taps('Language')
  await person.sees('Chinese')
})

test('a tab that reconnects leaves the diary to a newer tab, unless it has text to save', async ({
  diary,
  browser,
}) => {
  const [old, recent] = [new Person(await browser.newPage()), new Person(await browser.newPage())]
  let isAsleep = false
  await old.page.routeWebSocket(/./, (line) => void (isAsleep ? line.close() : line.connectToServer()))
  await old.opens(diary)
  // A page that has unsent changes takes over the diary when it reconnects. In a new diary, the page first sends a few
  // settings. Wait for the last of them, so that the page has nothing left to send after the reload.
  const settings = () => readFile(join(diary.home, 'support/preferences.json'), 'utf8')
  await expect.poll(settings).toContain('video_thumbnail')
  await old.reloads()
  await old.sees('Try drag down current page')
  const restart = async () => {
    isAsleep = true
    await diary.stop('SIGKILL')
    await old.sees(lost)
    await diary.start()
    await recent.opens(diary)
    await recent.sees('Try drag down current page')
  }
  await restart()
  isAsleep = false
  await old.sees('The diary is open in another tab')

  const isLoadedAnew = old.page.waitForEvent('load')
  await old.taps('Use it here')
  await isLoadedAnew
  await old.taps('Add diary')
  await restart()
  await old.page.keyboard.type('The lights went out')
  // Wait until the page wants to save the text.
  await old.waits(1500)
  isAsleep = false
  await recent.sees('The diary is open in another tab')
  await expect
    .poll(() => JSON.stringify(diary.rows('SELECT event FROM vomo_diary_piece')))
    .toContain('The lights went out')
})

test('the page says when the core has stopped, and reconnects by itself', async ({ diary, person }) => {
  await person.opensSettings('Appearance')
  await diary.stop('SIGKILL')
  await person.sees(lost)

  // A setting that is changed while the core is stopped applies at once, and is sent to the core when it runs again.
  await person.taps('Language')
  await person.taps('Chinese')
  await person.sees('个性化')
  await diary.start()
  await person.seesNoMore('日记已停止运行')
  await expect
    .poll(() => readFile(join(diary.home, 'support', 'preferences.json'), 'utf8'))
    .toContain('\\"locale\\":\\"zh\\"')
})

test('a picture that failed just before the core stopped is loaded again from the next core', async ({
  diary,
  person,
}) => {
  const { page } = person
  const happy = '**/assets/images/o_happy.png'
  await page.route(happy, (route) => route.abort())
  const hasFailed = page.waitForEvent('requestfailed')
  await person.taps('Add diary')
  await person.taps('Mood')
  await person.taps('Maple')
  await hasFailed
  await page.unroute(happy)
  await diary.stop('SIGKILL')
  await diary.start()
  await page.locator('img[src$="o_happy.png"]').waitFor()
})
