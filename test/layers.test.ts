import { expect } from 'vitest'
import { test } from './journey.ts'
import type { Person } from './person.ts'

/** Where it matters how pages come and go. */
const inMotion = test.extend({ motion: 'no-preference' })

const sheet = 'showBottomDialog'

async function opensLayers(person: Person): Promise<void> {
  await person.opensGallery()
  await person.taps('NavigationHelper')
  await person.sees('showWarn')
}

/** What the layer that closed last has answered. */
const seesAnswer = (person: Person, answer: string) => person.sees(`→ ${answer}`)

test('whatever closes a layer closes just that one', async ({ person }) => {
  await opensLayers(person)
  const waysOut: Record<string, () => Promise<void>> = {
    'the browser’s Back': () => person.goesBack(),
    Escape: () => person.presses('Escape'),
    'a tap beside it': () => person.page.mouse.click(195, 20),
    'a drag down': async () => {
      await person.seesAllAtRest()
      await person.drags([195, 700], [195, 830])
    },
  }
  for (const [way, leave] of Object.entries(waysOut)) {
    await person.taps(sheet)
    await person.taps('2')
    await seesAnswer(person, '2')
    await person.taps(sheet)
    await person.page.getByRole('dialog').last().waitFor()
    await leave()
    await seesAnswer(person, 'null')
    expect(await person.page.getByRole('heading', { name: 'GalleryPage' }).isVisible(), way).toBe(true)
  }
  // What comes from above goes up again.
  await person.taps('showTopDialog')
  await person.seesAllAtRest()
  await person.drags([195, 200], [195, 20])
  await seesAnswer(person, 'null')
  await person.goesBack()
  await person.sees('Recycle bin')
  await person.goesBack()
  await person.sees('Try drag down current page')
})

test('an answer may open the next dialog, and Back leaves the page below alone', async ({ person }) => {
  await opensLayers(person)
  await person.taps('showWarn')
  await person.taps('Confirm')
  await person.sees('Save success')
  await person.goesBack()
  await seesAnswer(person, 'true')
  await person.taps('showThreeButtonsWarn')
  await person.taps('Go to Settings')
  await seesAnswer(person, '"warn"')
})

test('a page that asks before it goes stays until it has its answer', async ({ person }) => {
  await opensLayers(person)
  await person.taps('usePopGuard')
  await person.goesBack()
  await person.taps('Cancel')
  await person.page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await person.page.getByRole('heading', { name: 'usePopGuard' }).isVisible()).toBe(true)
  await person.goesBack()
  await person.taps('Confirm')
  await person.sees('showThreeButtonsWarn')
  await person.goesBack()
  await person.sees('Recycle bin')
})

test('the focus stays in what opens, and goes back to where it was', async ({ person }) => {
  const { page } = person
  await opensLayers(person)
  const row = page.getByRole('button', { name: 'showWarn', exact: true })
  await row.focus()
  await person.presses('Enter')
  const dialog = page.getByRole('dialog', { name: 'Language' })
  await dialog.waitFor()
  for (let step = 0; step < 6; step++) {
    await person.presses('Tab')
    expect(await page.evaluate(() => document.activeElement?.closest('[inert]'))).toBeNull()
  }
  await person.presses('Escape')
  await expect.poll(() => row.evaluate((element) => element === document.activeElement)).toBe(true)
  const pageRow = page.getByRole('button', { name: 'navPage', exact: true })
  await pageRow.focus()
  await person.presses('Enter')
  await pageRow.waitFor({ state: 'hidden' })
  await person.goesBack()
  await expect.poll(() => pageRow.evaluate((element) => element === document.activeElement)).toBe(true)
  // The second tap comes down beside what the first one has opened.
  await row.dblclick()
  await dialog.waitFor()
  expect(await dialog.evaluate((element) => element.contains(document.activeElement))).toBe(true)
})

inMotion('a fast finger touches what belongs there, and nothing on its way in', async ({ person }) => {
  const { page } = person
  const middle = async (name: string) => {
    const { x, width, y, height } = (await page.getByRole('button', { name, exact: true }).boundingBox()) ?? {
      x: Number.NaN,
      width: 0,
      y: 0,
      height: 0,
    }
    return [x + width / 2, y + height / 2] as const
  }
  await person.taps('Add diary')
  await person.seesAllAtRest()
  const tag = await middle('Tag')
  const wayOfTag = async () => (await middle('Tag'))[0] - tag[0]
  await person.goesBack()
  await page.getByRole('button', { name: 'Tag', exact: true }).waitFor({ state: 'detached' })
  await page.evaluate(() => document.documentElement.style.setProperty('--m-arrive', '12s'))

  await page.touchscreen.tap(...(await middle('Add diary')))
  await expect.poll(wayOfTag).toBeLessThan(200)
  await page.touchscreen.tap(...(await middle('Tag')))
  await expect.poll(wayOfTag).toBeLessThan(60)
  expect(await wayOfTag()).toBeGreaterThan(0)
  expect(await page.getByRole('dialog').count()).toBe(0)
  await page.touchscreen.tap(...tag)
  await page.getByRole('dialog').waitFor()
  expect(await wayOfTag()).toBe(0)
})

inMotion('a tap on a panel that is still in sight is not for the page below', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.types('Rain.')
  await person.goesBack()
  await person.seesAllAtRest()
  const { x = 0, y = 0 } = (await page.getByRole('article').first().boundingBox()) ?? {}
  await person.taps('Sidebar')
  await person.seesAllAtRest()
  await page.evaluate(() => document.documentElement.style.setProperty('--m-move', '3s'))
  await person.taps('All diaries')
  await page.locator('[data-catches-taps]').waitFor()
  await page.touchscreen.tap(x + 30, y + 30)
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await page.getByRole('textbox').count()).toBe(0)
  await page.touchscreen.tap(x + 30, y + 30)
  await page.getByRole('textbox').first().waitFor()
})

test('a second tap does not do once more what is done, nor hits what came in its place', async ({
  person,
}) => {
  const { page } = person
  const tapsTwice = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true })
    const { x = 0, y = 0 } = (await button.boundingBox()) ?? {}
    await page.touchscreen.tap(x + 20, y + 20)
    await page.touchscreen.tap(x + 22, y + 18)
  }
  await person.taps('Add diary')
  // While it slides in, a tap counts where the page will stand.
  await person.seesAllAtRest()
  await person.taps('Rich text')
  await person.taps('Divider')
  await person.types('* * *', 'Custom divider content')
  await person.pauses(600)
  await tapsTwice('Add')
  await person.sees('Saved as template')
  await person.pauses(300)
  await person.sees('Saved as template')
})

inMotion('a page that has closed slides away as it was', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
  const bar = page.locator('main').last().locator('header')
  const words = await bar.innerText()
  await page.evaluate(() => document.documentElement.style.setProperty('--m-move', '6s'))
  await person.goesBack()
  await page.locator('main[inert]').last().waitFor()
  await person.pauses(300)
  expect(await bar.innerText()).toBe(words)
})

test('the loading cover lets nothing through and always ends', async ({ person }) => {
  await opensLayers(person)
  await person.taps('withLoading')
  await person.page.getByRole('alertdialog').waitFor()
  await person.goesBack()
  await person.presses('Escape')
  await person.page.mouse.click(30, 22)
  await person.page.getByRole('alertdialog').waitFor({ state: 'detached' })
  expect(await person.page.getByRole('heading', { name: 'GalleryPage' }).isVisible()).toBe(true)
  await person.goesBack()
  await person.sees('Recycle bin')
})

test('a reload in the middle shows the first page, and Back then closes what opens', async ({ person }) => {
  await opensLayers(person)
  await person.taps(sheet)
  await person.reloads()
  await person.sees('Try drag down current page')
  await person.opensSettings()
  await person.sees('Recycle bin')
  await person.goesBack()
  await person.sees('Try drag down current page')
})

test('the keyboard leaves the field in sight, and only a person sends it away', async ({ person }) => {
  const { page } = person
  const device = await page.context().newCDPSession(page)
  await device.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 34 } })
  await opensLayers(person)
  await person.taps('showEditDialog')
  await person.types('  milk, bread ')
  await page.setViewportSize({ width: 390, height: 420 })
  const field = page.getByRole('dialog').getByRole('textbox')
  const bottom = async () => {
    const { y = 0, height = 0 } = (await field.boundingBox()) ?? {}
    return y + height
  }
  // Between the field and the keyboard there is no room for the phone's own lower edge.
  await expect.poll(bottom).toSatisfy((at: number) => at > 400 && at <= 420)
  await person.presses('Enter')
  await page.touchscreen.tap(195, 200)
  await seesAnswer(person, '"milk, bread"')
  // The tap that followed at once has found its row.
  await person.taps('Cancel')

  const note = page.getByRole('textbox')
  await note.tap()
  await person.taps('showToast')
  expect(await note.evaluate((element) => element === document.activeElement)).toBe(true)
})

test('no flick, no drag and no Back throws away what somebody has typed', async ({ person }) => {
  const { page } = person
  await opensLayers(person)
  await person.taps('showEditDialog · multiline')
  const field = page.getByRole('textbox', { name: 'Life is made up of little things' }).last()
  await person.types('bread\n'.repeat(30))
  // The sheet has come to rest.
  await field.tap({ trial: true })
  const { x = 0, y = 0 } = (await field.boundingBox()) ?? {}
  for (const _ of ['scrolled', 'at its beginning']) await person.drags([x + 90, y + 30], [x + 90, 830], 6)
  expect(await page.getByText('Discard').count()).toBe(0)
  // Beside the field a finger has the sheet.
  await person.drags([370, y + 30], [370, 830])
  await person.taps('Keep writing')
  await page.getByText('Discard').first().waitFor({ state: 'detached' })
  await person.goesBack()
  await person.taps('Keep writing')
  expect(await field.inputValue()).toBe('bread\n'.repeat(30))
  await person.goesBack()
  await person.taps('Discard')
  await seesAnswer(person, 'null')
})

test('who reads a panel from above to its end still has it there', async ({ person }) => {
  await person.taps('Add diary')
  await person.taps('Mood')
  await person.taps('Emoji')
  const last = person.page.getByRole('dialog').getByRole('button').last()
  await last.click({ trial: true })
  // No hand is on the next tab before that has come.
  await person.seesAllAtRest()
  await last.scrollIntoViewIfNeeded()
  for (const _ of ['once more', 'and again']) await person.drags([195, 350], [195, 60], 6)
  await last.click()
  await person.page.getByRole('dialog').waitFor({ state: 'detached' })
})

test('who changes a name goes on behind it, on the same line', async ({ person }) => {
  await opensLayers(person)
  await person.taps('goEditOrCreatePage')
  await person.page.locator(':focus').pressSequentially('s')
  await person.page.keyboard.insertText(' of\r\n  Ada')
  await person.presses('Enter')
  await seesAnswer(person, '"CalvorinDiarys of Ada"')
})

test('a change of language shows everywhere at once, and leaves open what is open', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.opensSettings('Appearance', 'Language')
  await person.taps('Chinese')
  await expect.poll(() => page.title()).toBe('Calvorin日记')
  expect(await page.getByRole('radio', { name: '中文' }).isChecked()).toBe(true)
  await page.getByRole('heading', { name: '个性化' }).waitFor()
  for (const _ of ['languages', 'appearance', 'settings', 'drawer']) await person.goesBack()
  await page
    .locator('header')
    .getByText(/周[一二三四五六日]/)
    .waitFor()
  await page.locator('article').getByRole('button', { name: '更多' }).first().waitFor()
  await person.opens(diary)
  await page.getByRole('button', { name: '侧边栏' }).waitFor()
})

test('a finger from the edge turns the page back, and one that changes its mind does not', async ({
  person,
}) => {
  await opensLayers(person)
  await person.drags([6, 400], [90, 404], 40)
  await person.seesAllAtRest()
  expect(await person.page.getByRole('heading', { name: 'GalleryPage' }).isVisible()).toBe(true)
  await person.drags([6, 400], [330, 404])
  await person.sees('Recycle bin')
})

test('a finger turns from tab to tab, and each keeps its place', async ({ person }) => {
  const { page } = person
  await opensLayers(person)
  const row = page.getByText('showWarn')
  const place = async () => (await row.boundingBox())?.y ?? 0
  const top = await place()
  await person.drags([195, 700], [195, 500], 40)
  await person.seesAllAtRest()
  const scrolled = await place()
  expect(scrolled).toBeLessThan(top)
  await person.drags([60, 500], [380, 500])
  await expect
    .poll(() => page.getByRole('tab', { name: 'DiaryImage' }).getAttribute('aria-selected'))
    .toBe('true')
  await row.waitFor({ state: 'hidden' })
  await person.taps('NavigationHelper')
  await expect.poll(place).toBe(scrolled)
})

test('a finger from the side draws the sidebar in and away again, and one that scrolls does not', async ({
  person,
}) => {
  const sidebar = person.page.getByRole('dialog')
  await person.drags([20, 600], [45, 400])
  await person.drags([200, 400], [380, 400])
  expect(await sidebar.count()).toBe(0)
  await person.drags([20, 400], [280, 404])
  await person.sees('Star Diary')
  await person.seesAllAtRest()
  await person.drags([280, 400], [60, 404])
  await sidebar.waitFor({ state: 'detached' })
})

test('the compositor can move whatever opens and closes, however busy the page is', async ({ person }) => {
  await person.page.evaluate(() => {
    const { animate } = Element.prototype
    window.animated = new Set()
    Element.prototype.animate = function (frames, timing) {
      for (const frame of [frames].flat()) for (const name in frame) window.animated?.add(name)
      return animate.call(this, frames, timing)
    }
  })
  await opensLayers(person)
  await person.taps(sheet)
  await person.taps('2')
  await seesAnswer(person, '2')
  await person.goesBack()
  await person.sees('Recycle bin')
  const animated = await person.page.evaluate(() => [...(window.animated ?? [])])
  expect(animated).toContain('transform')
  expect(['opacity', 'transform', 'translate']).toEqual(expect.arrayContaining(animated))
})

declare global {
  interface Window {
    animated?: Set<string>
  }
}
