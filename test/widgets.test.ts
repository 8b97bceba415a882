import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'

test('widgets follow changes in the diary, open its pages, and show nothing while it is locked', async ({
  diary,
  browser,
  person,
}) => {
  const { origin } = new URL(diary.address)
  await person.opensSettings('Appearance', 'Widget')
  await person.taps('Tap action')
  await person.taps('Open detail page')
  await person.sees('Open detail page')
  await person.taps('Save')
  await person.sees('Save success')

  const widgets = new Person(await browser.newPage())
  await widgets.page.goto(`${origin}/widgets`)
  const widget = (name: string) => widgets.page.getByRole('link', { name, exact: true })
  await widgets.sees('Life is made up of little things')
  const written = widget('Bar stats').getByText('Diaries').locator('xpath=following-sibling::dd')
  const before = Number(await written.textContent())

  // The diary's page stays open beside the page with the widgets. An entry that is written there appears in the widgets.
  await person.goesHome()
  await person.taps('Add diary')
  await person.page.keyboard.type('Cranes over the lake')
  await person.taps('Save')
  await expect.poll(() => written.textContent()).toBe(`${before + 1}`)

  const opens = async (name: string) => {
    const opened = browser.waitForEvent('page')
    await widget(name).click()
    return new Person(await opened)
  }
  const shown = (await widget('Diary').innerText()).split('\n').at(-1)?.slice(0, 20) ?? ''
  const reader = await opens('Diary')
  await reader.page.locator('[aria-label="Back"]').first().waitFor()
  await reader.sees(shown)

  await reader.taps('Back')
  await reader.opensSettings('Appearance', 'App lock', 'App passcode')
  for (const heading of ['Set password', 'Confirm password']) {
    await reader.sees(heading)
    await reader.entersCode('0427')
  }
  await reader.sees('Lock app when sent to background')
  await reader.page.close()
  await widgets.seesNoMore('Life is made up of little things')
  expect(await widgets.page.locator('main').innerText()).not.toMatch(/Cranes|Diaries/)
  expect(await widgets.page.locator('main img').count()).toBe(0)

  await widgets.page.goto(`${origin}/app?method=toAddDiary`)
  await widgets.sees('Verify password')
  await widgets.entersCode('0427')
  await widgets.page.getByRole('textbox').last().waitFor()

  // The widgets must also disappear when the core stops while they are open.
  const left = new Person(await browser.newPage())
  await left.page.goto(`${origin}/widgets`)
  await left.sees('Life is made up of little things')
  await diary.stop('SIGKILL')
  await left.seesNoMore('Life is made up of little things')
  await diary.start()

  const stranger = await (await openBrowser()).newContext(phoneOptions)
  const page = await stranger.newPage()
  await page.goto(`${origin}/widgets`)
  await page.getByRole('heading').waitFor()
  expect(await page.getByRole('link').count()).toBe(0)
  await stranger.close()
})

test('links open a day, an entry or a new entry, and invalid ones only the home page', async ({
  diary,
  person,
}) => {
  const { page } = person
  const follow = (query: string) => page.goto(`${new URL(diary.address).origin}/app?method=${query}`)
  const heading = page.locator('header').first()
  const article = page.locator('article').first()
  await article.waitFor()
  const id = (await page.locator('[data-entry]').first().getAttribute('data-entry')) ?? ''
  const isWriting = () => page.getByRole('textbox').count()

  await follow(`openInDate&datetime=${Date.UTC(2024, 1, 29, 6)}`)
  await expect.poll(() => heading.innerText()).toContain('2/29/2024')
  await follow(`toDetail&diaryId=${id}`)
  await page.getByRole('button', { name: 'Back' }).last().waitFor()
  await follow('openInSign')
  await expect.poll(isWriting).toBeGreaterThan(0)
  const never = 'openInDate&datetime=8900000000000000'
  for (const query of [
    'openApp',
    'of tomorrow',
    'toDetail&diaryId=nobody',
    'openInDate&datetime=soon',
    never,
  ]) {
    await follow(query)
    await article.waitFor()
    await page.waitForTimeout(500)
    expect(await isWriting()).toBe(0)
    expect(await page.getByRole('button', { name: 'Back' }).count()).toBe(0)
  }
})
