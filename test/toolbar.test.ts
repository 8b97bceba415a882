import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

/** Returns what the database contains of the only entry that the test has written, with the number of its tags. */
function storedEntry(diary: RunningDiary): unknown {
  return diary.rows(
    `SELECT piece.event, mood, weather, star, count(link.id) AS tags FROM vomo_diary_piece AS piece
    LEFT JOIN vomo_diary_piece_tag_rel AS link ON link.piece_id = piece.id AND NOT link.diary_deleted
    WHERE piece.id NOT LIKE 'calvorin%' GROUP BY piece.id`,
  )[0]
}

/** Whether the entry's text has the focus, so that the phone's keyboard stays open. */
const hasTextFocus = ({ page }: Person) =>
  page.evaluate(() => document.activeElement?.matches('[contenteditable="true"]'))

test('mood, weather, rating and tags can be set and removed while the text keeps the focus', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await page.keyboard.type('At the hut')
  await person.taps('Mood')
  await person.taps('Maple')
  await person.taps('Happy')
  await person.taps('Weather')
  await person.taps('Snow')
  await person.taps('Rating')
  await person.tapsSlider('Rating', 0.66)
  expect(await hasTextFocus(person)).toBe(true)
  await person.taps('Done')

  await person.taps('Tag')
  await page.keyboard.type('hut')
  await person.taps('Create')
  await page.keyboard.type('lake')
  await person.presses('Enter')
  await person.taps('Done')
  const given = { mood: 'assets/images/o_happy.png', weather: 'snow', star: 3.5, tags: 2 }
  await expect.poll(() => storedEntry(diary)).toMatchObject(given)
  await page.keyboard.type('.')
  expect(await page.getByRole('textbox').first().textContent()).toBe('At the hut.')

  await page.getByText('#hut').last().click({ delay: 700 })
  await expect.poll(() => storedEntry(diary)).toMatchObject({ ...given, tags: 1 })
  for (const name of ['Mood', 'Weather', 'Rating', 'Tag'])
    await page.getByRole('button', { name, exact: true }).click({ delay: 700 })
  const none = { mood: '', weather: '', star: 0, tags: 0 }
  await expect.poll(() => storedEntry(diary)).toMatchObject(none)
})

test('after formats were cleared, undo restores only the formats', async ({ person }) => {
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Bold')
  await person.page.keyboard.type('Snow')
  await person.presses('Shift+Home')
  await person.taps('Clear Formatting')
  await person.page.locator('strong').waitFor({ state: 'detached' })
  await person.taps('Undo')
  await person.page.locator('strong', { hasText: 'Snow' }).waitFor()
})

test('a tap on a tool beside an open menu applies the menu’s value, closes it, and opens the tool', async ({
  person,
  diary,
}) => {
  const { page } = person
  const tapsBeside = async (name: string) => {
    // Wait, because a tap right after another one would count as the second one of a double tap.
    await person.waits(400)
    const tool = await page.getByRole('button', { name, exact: true }).boundingBox()
    if (tool) await page.touchscreen.tap(tool.x + tool.width / 2, tool.y + tool.height / 2)
  }
  await person.taps('Add diary')
  await page.keyboard.type('At the hut')
  await person.taps('Rating')
  await person.tapsSlider('Rating', 0.66)
  await tapsBeside('Weather')
  await person.taps('Snow')
  await person.taps('Rating')
  await tapsBeside('Rating')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await person.taps('Rating')
  await tapsBeside('Save')
  await person.sees('Word')
  expect(storedEntry(diary)).toMatchObject({ weather: 'snow', star: 3.5 })
})

test('text can be formatted, even with a font size, and the formats can be cleared', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await page.keyboard.type('milk')
  await person.taps('Rich text')
  await person.presses('Control+A')
  await person.taps('Bold')
  await person.taps('TODO')
  await person.taps('Font Size')
  await person.tapsSlider('Font Size', 0.999)
  await person.taps('Done')
  const event =
    '[{"insert":"milk","attributes":{"size":40.0,"bold":true}},{"insert":"\\n","attributes":{"list":"unchecked"}}]'
  await expect.poll(() => storedEntry(diary)).toMatchObject({ event })

  await person.taps('Clear Formatting')
  await expect.poll(() => storedEntry(diary)).toMatchObject({ event: '[{"insert":"milk\\n"}]' })
})

test('every format can be removed by the button that has set it', async ({ person, diary }) => {
  const { page } = person
  const written = page.locator('[contenteditable=true]').first()
  const html = () => written.evaluate((text) => text.innerHTML)
  await person.taps('Add diary')
  await page.keyboard.type('milk')
  const plain = await html()
  await person.taps('Rich text')
  await person.presses('Control+A')
  const tap = (name: string) => () => person.taps(name)
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const link = (address: string) => async () => {
    await person.taps('Link')
    await person.types(address, 'Link address')
    await person.taps('Done')
  }
  const size = async () => {
    await person.taps('Font Size')
    await person.tapsSlider('Font Size', 0.999)
    await person.taps('Done')
  }
  const noSize = async () => {
    await person.taps('Font Size')
    await person.taps('Clear')
  }
  const colour = (name: string) => async () => {
    await person.taps(name)
    await person.taps('Done')
  }
  const same = ['Bold', 'Italic', 'Underline', 'Strikethrough', 'Heading 1', 'Heading 3', 'TODO']
  const others = ['Ordered List', 'Unordered List', 'Quote', 'Align center']
  const formatButtons: readonly (readonly [on: () => Promise<unknown>, off: () => Promise<unknown>])[] = [
    ...[...same, ...others].map((name) => [tap(name), tap(name)] as const),
    [tap('Increase Indentation'), tap('Decrease Indentation')],
    [link('https://a.test/'), link('')],
    [size, noSize],
    ...['Text Color', 'Background Color'].map(
      (name) => [colour(name), () => button(name).click({ delay: 700 })] as const,
    ),
  ]
  for (const [on, off] of formatButtons) {
    await on()
    await expect.poll(html).not.toBe(plain)
    await off()
    await expect.poll(html).toBe(plain)
  }
  await expect.poll(() => storedEntry(diary)).toMatchObject({ event: '[{"insert":"milk\\n"}]' })
})

test('weathers that are enabled in the settings are available at once in the open entry', async ({
  person,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await person.waitsForRest()
  await page.keyboard.type('Half a thought')
  await person.taps('Weather')
  await page.getByRole('button', { name: 'Settings' }).last().click()
  await person.taps('🌈')
  await page.getByRole('switch', { name: 'Emoji weather' }).click()
  await page.getByRole('switch', { name: 'Normal weather' }).click()
  await page.getByRole('switch', { name: 'Emoji weather' }).click()
  await person.sees('At least turn on one weather type')
  await person.goesBack()
  await page.getByRole('button', { name: 'Sunny' }).waitFor({ state: 'detached' })
  await person.taps('🌈')
  await page.keyboard.type(' and the rest')
  await person.taps('Save')
  const card = page.locator('article', { hasText: 'Half a thought and the rest' })
  await card.getByText('🌈').waitFor()
})
