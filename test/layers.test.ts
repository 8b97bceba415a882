import { expect } from 'vitest'
import { bottomSheetRow, opensLayersTab, seesLayerResult } from './controls_gallery.ts'
import { test } from './end_to_end.ts'

test('Back, Escape, a tap outside and a drag each close only the top layer', async ({ person }) => {
  await opensLayersTab(person)
  const closingActions: Record<string, () => Promise<void>> = {
    'the browser’s Back': () => person.goesBack(),
    Escape: () => person.presses('Escape'),
    'a tap beside it': () => person.page.mouse.click(195, 20),
    'a drag down': async () => {
      await person.waitsForRest()
      await person.drags([195, 700], [195, 830])
    },
  }
  for (const [way, close] of Object.entries(closingActions)) {
    await person.taps(bottomSheetRow)
    await person.taps('2')
    await seesLayerResult(person, '2')
    await person.taps(bottomSheetRow)
    await person.page.getByRole('dialog').last().waitFor()
    await close()
    await seesLayerResult(person, 'null')
    expect(await person.page.getByRole('heading', { name: 'GalleryPage' }).isVisible(), way).toBe(true)
  }
  // A sheet that has slid in from the top is closed by dragging it up.
  await person.taps('showTopDialog')
  await person.waitsForRest()
  await person.drags([195, 200], [195, 20])
  await seesLayerResult(person, 'null')
  await person.goesBack()
  await person.sees('Recycle bin')
  await person.goesBack()
  await person.sees('Try drag down current page')
})

test('confirming a dialog can open the next one, and Back then closes only that', async ({ person }) => {
  await opensLayersTab(person)
  await person.taps('showWarn')
  await person.taps('Confirm')
  await person.sees('Save success')
  await person.goesBack()
  await seesLayerResult(person, 'true')
  await person.taps('showThreeButtonsWarn')
  await person.taps('Go to Settings')
  await seesLayerResult(person, '"warn"')
})

test('a page that asks before it closes stays open until the user confirms', async ({ person }) => {
  await opensLayersTab(person)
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

test('the focus stays inside an open dialog, and returns to its button afterwards', async ({ person }) => {
  const { page } = person
  await opensLayersTab(person)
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
  // The second click of the double click lands beside the dialog that the first one has opened. It must not close the dialog.
  await row.dblclick()
  await dialog.waitFor()
  expect(await dialog.evaluate((element) => element.contains(document.activeElement))).toBe(true)
})

test('the loading overlay blocks all input and always disappears', async ({ person }) => {
  await opensLayersTab(person)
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

test('a reload shows the home page, and Back works as usual after it', async ({ person }) => {
  await opensLayersTab(person)
  await person.taps(bottomSheetRow)
  await person.reloads()
  await person.sees('Try drag down current page')
  await person.opensSettings()
  await person.sees('Recycle bin')
  await person.goesBack()
  await person.sees('Try drag down current page')
})

test('a tap while a busy browser still goes back in its history does not leave the diary', async ({
  person,
}) => {
  const { page } = person
  // Each step in the history takes 1300 ms, which is longer than the app waits for it.
  await page.evaluate(() => {
    const go = history.go.bind(history)
    history.go = (steps) => void setTimeout(go, 1300, steps)
    const traverseTo = navigation.traverseTo.bind(navigation)
    navigation.traverseTo = (key) => {
      setTimeout(traverseTo, 1300, key)
      return {}
    }
  })
  await person.taps('Sidebar')
  await person.sees('Random memory')
  await person.waits(300)
  await person.presses('Escape')
  await person.waits(1100)
  await person.presses('Shift')
  await person.waits(1500)
  await person.taps('Sidebar')
  await person.sees('Random memory')
})

test('the on-screen keyboard leaves the field visible, and tapping a row does not close it', async ({
  person,
}) => {
  const { page } = person
  const device = await page.context().newCDPSession(page)
  await device.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 34 } })
  await opensLayersTab(person)
  await person.taps('showEditDialog')
  await person.types('  milk, bread ')
  await page.setViewportSize({ width: 390, height: 420 })
  const field = page.getByRole('dialog').getByRole('textbox')
  const bottom = async () => {
    const { y = 0, height = 0 } = (await field.boundingBox()) ?? {}
    return y + height
  }
  // While the phone's keyboard is open, there is no space for the phone's safe area between the text field and the keyboard.
  await expect.poll(bottom).toSatisfy((at: number) => at > 400 && at <= 420)
  await person.presses('Enter')
  await page.touchscreen.tap(195, 200)
  await seesLayerResult(person, '"milk, bread"')
  // The tap right after Enter has hit a row of the page below the closing sheet, and has opened another dialog.
  await person.taps('Cancel')

  const note = page.getByRole('textbox')
  await note.tap()
  await person.taps('showToast')
  expect(await note.evaluate((element) => element === document.activeElement)).toBe(true)
})

test('neither a swipe nor Back discards typed text without asking', async ({ person }) => {
  const { page } = person
  await opensLayersTab(person)
  await person.taps('showEditDialog · multiline')
  const field = page.getByRole('textbox', { name: 'Life is made up of little things' }).last()
  await person.types('bread\n'.repeat(30))
  // Waits until the sheet has stopped moving.
  await field.tap({ trial: true })
  const { x = 0, y = 0 } = (await field.boundingBox()) ?? {}
  for (const _ of ['scrolled', 'at its beginning']) await person.drags([x + 90, y + 30], [x + 90, 830], 6)
  expect(await page.getByText('Discard').count()).toBe(0)
  // A drag that starts beside the text field moves the sheet.
  await person.drags([370, y + 30], [370, 830])
  await person.taps('Keep writing')
  await page.getByText('Discard').first().waitFor({ state: 'detached' })
  await person.goesBack()
  await person.taps('Keep writing')
  expect(await field.inputValue()).toBe('bread\n'.repeat(30))
  await person.goesBack()
  await person.taps('Discard')
  await seesLayerResult(person, 'null')
})

test('scrolling a panel to its end does not close it', async ({ person }) => {
  await person.taps('Add diary')
  await person.taps('Mood')
  await person.taps('Emoji')
  const last = person.page.getByRole('dialog').getByRole('button').last()
  await last.click({ trial: true })
  // Waits until the emoji tab of the mood panel has slid in, as a user would.
  await person.waitsForRest()
  await last.scrollIntoViewIfNeeded()
  for (const _ of ['once more', 'and again']) await person.drags([195, 350], [195, 60], 6)
  await last.click()
  await person.page.getByRole('dialog').waitFor({ state: 'detached' })
})

test('editing a name begins at its end, and pasted line breaks become spaces', async ({ person }) => {
  await opensLayersTab(person)
  await person.taps('goEditOrCreatePage')
  await person.page.locator(':focus').pressSequentially('s')
  await person.page.keyboard.insertText(' of\r\n  Ada')
  await person.presses('Enter')
  await seesLayerResult(person, '"CalvorinDiarys of Ada"')
})

test('a change of the language applies to all open pages at once', async ({ person, diary }) => {
  const { page } = person
  await person.opensSettings('Appearance', 'Language')
  await person.taps('Chinese')
  await expect.poll(() => page.title()).toBe('Calvorin日记')
  expect(await page.getByRole('radio', { name: '中文' }).isChecked()).toBe(true)
  await page.getByRole('heading', { name: '个性化' }).waitFor()
  await person.goesHome()
  await page
    .locator('header')
    .getByText(/周[一二三四五六日]/)
    .waitFor()
  await page.locator('article').getByRole('button', { name: '更多' }).first().waitFor()
  await person.opens(diary)
  await page.getByRole('button', { name: '侧边栏' }).waitFor()
})
