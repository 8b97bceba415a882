import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { formattedLine, storedBody } from './stored_entries.ts'

test('pasting from a website keeps text, headings, lists and links, but no scripts, colours or sizes', async ({
  person,
  diary,
}) => {
  await person.taps('Add diary')
  await person.pastes({
    'text/html': `<style>p { color: red }</style><h2 style="font-size: 60px">Plans<script>alert(1)</script></h2>
    <ul><li>hut<ol><li>key</li></ol></li><li><input type="checkbox" checked> lamp</li></ul><img src="https://a.test/a.png">
    <p><span style="color: red"><b>By</b></span> <a href="https://a.test/">boat</a> or <a href="javascript:alert(1)">car</a></p>`,
  })
  await expect
    .poll(() => storedBody(diary))
    .toEqual([
      ...formattedLine('Plans', { header: 2 }),
      ...formattedLine('hut', { list: 'bullet' }),
      ...formattedLine('key', { indent: 1, list: 'ordered' }),
      ...formattedLine('lamp', { list: 'checked' }),
      { insert: 'By', attributes: { bold: true } },
      { insert: ' ' },
      { insert: 'boat', attributes: { link: 'https://a.test/' } },
      { insert: ' or car\n' },
    ])
})

const wordListItem = (style: string, words: string) => `<p style="mso-list:l0 ${style}">${words}</p>`

const forgedBody = [
  { insert: 'a', attributes: { keep: '{' } },
  { insert: '\n' },
  { insert: { card: '{}' } },
  { insert: '\n' },
  { insert: { divider: { toString: 1 } } },
]

/** Clipboard contents of other programs, and the entry's body after pasting them. */
const clipboardCases: readonly [texts: Readonly<Record<string, string>>, body: readonly object[]][] = [
  [
    {
      'text/html': `<table><tr><th>Day</th><th>Km</th></tr>
        <tr><td>Monday</td><td></td><td><p> rain </p></td></tr></table>`,
    },
    [
      { insert: 'Day', attributes: { bold: true } },
      { insert: '\t' },
      { insert: 'Km', attributes: { bold: true } },
      { insert: '\nMonday\t\train\n' },
    ],
  ],
  [
    {
      'text/html': `<html xmlns:w="urn:schemas-microsoft-com:office:word"><style>@list l0:level1
        {mso-level-number-format:bullet}</style>${wordListItem('level1', 'gloves')}${wordListItem('level2', 'red')}</html>`,
    },
    [
      ...formattedLine('gloves', { list: 'bullet' }),
      ...formattedLine('red', { list: 'ordered', indent: 1 }),
      { insert: '\n' },
    ],
  ],
  [
    { 'text/html': '<ul><li role="checkbox" aria-checked="true">key</li><li>[ ] lamp</li></ul>' },
    [
      ...formattedLine('key', { list: 'checked' }),
      ...formattedLine('lamp', { list: 'unchecked' }),
      { insert: '\n' },
    ],
  ],
  [
    { 'text/html': '<ol><li><p>hut</p><p>by the lake</p></li><li>boat</li></ol><hr>' },
    [
      ...formattedLine('hut', { list: 'ordered' }),
      ...formattedLine('by the lake', { indent: 1 }),
      ...formattedLine('boat', { list: 'ordered' }),
      { insert: { divider: 'hr' } },
      { insert: '\n' },
    ],
  ],
  [
    {
      'text/html': `<span style="white-space: pre-wrap">At the\n  lake </span><img alt="👩‍👧"><p>　　今天</p>
        <p style="color: red"><a href="/wiki/Ulm">Ulm</a></p>`,
    },
    [{ insert: 'At the\n  lake 👩‍👧\n　　今天\nUlm\n' }],
  ],
  [
    { 'text/html': '<img src="https://a.test/a.png">', 'text/plain': '\ufeffone\r\ntwo\vthree' },
    [{ insert: 'one\ntwo\nthree\n' }],
  ],
  // Clipboard content of a web page that pretends to be this app, with parts that the editor can't show.
  [{ 'text/html': `<p data-diary='${JSON.stringify(forgedBody)}'>` }, [...forgedBody, { insert: '\n' }]],
]

test('text from other programs keeps its structure when it is pasted', async ({ person, diary }) => {
  await person.taps('Add diary')
  for (const [texts, body] of clipboardCases) {
    await person.pastes(texts)
    await expect.poll(() => storedBody(diary)).toEqual(body)
    await person.pastes({ 'text/html': '<img src="https://a.test/a.png">' })
    await person.presses('Control+a')
    await person.presses('Backspace')
    await person.presses('Backspace')
  }
})

test('many lines can be pasted after a heading, and undone', async ({ person, diary }) => {
  const { page } = person
  const words = Array.from({ length: 300 }, (_, at) => `${at}`).join('\n')
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Heading 1')
  await page.keyboard.type('Numbers ')
  await person.pastes({ 'text/plain': words })
  const pasted = [...formattedLine('Numbers 0', { header: 1 }), { insert: `${words.slice(2)}\n` }]
  await expect.poll(() => storedBody(diary)).toEqual(pasted)
  await person.presses('Control+z')
  await expect.poll(() => storedBody(diary)).toEqual(formattedLine('Numbers ', { header: 1 }))
  await person.presses('Control+Shift+z')
  await expect.poll(() => storedBody(diary)).toEqual(pasted)
})

test('text with many formats can be pasted between two characters, undone and redone, and is the same after saving', async ({
  person,
  diary,
}) => {
  const { page } = person
  const turn = 'a <b>b </b><b><i>c </i></b><u>d </u><a href="https://a.test/">e </a>'
  await person.taps('Add diary')
  await page.keyboard.type('[]')
  await person.presses('ArrowLeft')
  await person.pastes({ 'text/html': `<p>${turn.repeat(300)}</p>` })
  const formats = [
    { insert: 'a ' },
    { insert: 'b ', attributes: { bold: true } },
    { insert: 'c ', attributes: { bold: true, italic: true } },
    { insert: 'd ', attributes: { underline: true } },
    { insert: 'e ', attributes: { link: 'https://a.test/' } },
  ]
  const [, ...others] = Array(300).fill(formats).flat()
  const pasted = [{ insert: '[a ' }, ...others, { insert: ']\n' }]
  await expect.poll(() => storedBody(diary)).toEqual(pasted)
  await person.presses('Control+z')
  await expect.poll(() => storedBody(diary)).toEqual([{ insert: '[]\n' }])
  await person.presses('Control+Shift+z')
  await expect.poll(() => storedBody(diary)).toEqual(pasted)
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  await page.locator('article', { hasText: '[a b' }).click({ position: { x: 20, y: 20 } })
  await page.locator('[contenteditable]:focus').waitFor()
  await page.keyboard.type('!')
  await expect.poll(() => storedBody(diary)).toEqual([...pasted.slice(0, -1), { insert: ']!\n' }])
})

test('formats, line breaks and composed text can be added and removed anywhere in a very long paragraph', async ({
  person,
  diary,
}) => {
  const { page } = person
  const rain = '今天下了一场大雨。'.repeat(300)
  const expectBody = (...body: readonly object[]) => expect.poll(() => storedBody(diary)).toEqual(body)
  await person.taps('Add diary')
  await person.pastes({ 'text/plain': `${rain}\n${rain}` })
  await person.presses('Control+a')
  await person.presses('Control+b')
  await expectBody(
    { insert: rain, attributes: { bold: true } },
    { insert: '\n' },
    { insert: rain, attributes: { bold: true } },
    { insert: '\n' },
  )
  await person.presses('Control+b')
  await expectBody({ insert: `${rain}\n${rain}\n` })

  // A very long paragraph consists of several spans. The first one ends after 1000 characters.
  await person.presses('Control+Home')
  await page.evaluate(() => {
    const [first, second] = document.querySelectorAll('[contenteditable] p:first-child > span')
    getSelection()?.setBaseAndExtent(first?.firstChild as Node, 998, second?.firstChild as Node, 2)
  })
  await person.presses('Control+i')
  const [before, words, behind] = [rain.slice(0, 998), rain.slice(998, 1003), rain.slice(1003)]
  await expectBody(
    { insert: before },
    { insert: words, attributes: { italic: true } },
    { insert: `${behind}\n${rain}\n` },
  )
  await person.presses('Control+i')
  await expectBody({ insert: `${rain}\n${rain}\n` })
  await person.presses('ArrowRight')
  await person.presses('Enter')
  for (const letters of ['n', 'ni']) await person.composes(letters)
  await page.keyboard.insertText('你')
  await expectBody({ insert: `${before}${words}\n你${behind}\n${rain}\n` })
  await person.presses('Backspace')
  await person.presses('Backspace')
  await expectBody({ insert: `${rain}\n${rain}\n` })
})

test('a new line keeps the format of the last one until the user changes it, and text stays in its order', async ({
  person,
  diary,
}) => {
  const { page } = person
  const bold = { bold: true }
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Bold')
  await page.keyboard.type('May\n')
  // Pressing Home in an empty line must not remove the line's format.
  await person.presses('Home')
  await page.keyboard.type('ab')
  await person.presses('Enter')
  await person.presses('Home')
  await person.composes('ni')
  await page.keyboard.insertText('你')
  await page.keyboard.insertText('好')
  await person.presses('Enter')
  await person.taps('Bold')
  await page.keyboard.type('24. May')
  await expect
    .poll(() => storedBody(diary))
    .toEqual([
      { insert: 'May', attributes: bold },
      { insert: '\n' },
      { insert: 'ab', attributes: bold },
      { insert: '\n' },
      { insert: '你好', attributes: bold },
      { insert: '\n24. May\n' },
    ])
})

test('text that is typed after a link does not belong to the link', async ({ person, diary }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Link')
  await person.types('https://a.test/', 'Link address')
  await person.taps('Done')
  await page.keyboard.type(' and then')
  for (const letters of ['n', 'ni']) await person.composes(letters)
  await page.keyboard.insertText('你')
  const link = { insert: 'https://a.test/', attributes: { link: 'https://a.test/' } }
  await expect.poll(() => storedBody(diary)).toEqual([link, { insert: ' and then你\n' }])
  await person.presses('Home')
  await person.presses('ArrowRight')
  await page.keyboard.type('x')
  await expect
    .poll(() => storedBody(diary))
    .toEqual([{ ...link, insert: 'hxttps://a.test/' }, { insert: ' and then你\n' }])
})

test('tapping a link on a card shows its address, and offers to open or copy it', async ({ person }) => {
  const { page } = person
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Link')
  await person.types('https://kitchen.test/pears', 'Link address')
  await person.taps('Done')
  await person.taps('Save')
  const link = page.locator('article a')
  await link.click()
  await page.getByRole('dialog', { name: 'https://kitchen.test/pears' }).waitFor()
  await person.taps('Copy to clipboard')
  await person.sees('Copy success')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('https://kitchen.test/pears')
  await link.click()
  const opened = page.context().waitForEvent('page')
  await person.taps('Open')
  await (await opened).close()
})

test('backspace removes a photo only directly before the cursor, and undo restores it', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await page.keyboard.type('lake')
  await person.addsPhotos('Album (mixed text and image)', await createSolidColourPhoto())
  const photos = page.locator('[contenteditable=true] img')
  await photos.waitFor()
  await page.keyboard.type('a')
  const withPhoto = [{ insert: 'lake\n' }, { insert: { 'media-group': expect.any(String) } }]
  await expect.poll(() => storedBody(diary)).toEqual([...withPhoto, { insert: '\na\n' }])

  for (const left of [1, 1, 0]) {
    await person.presses('Backspace')
    await expect.poll(() => photos.count()).toBe(left)
  }
  await expect.poll(() => storedBody(diary)).toEqual([{ insert: 'lake\n\n' }])
  await person.presses('Control+z')
  await photos.waitFor()
  // The keyboard of a phone composes every word. So the last word is usually still being composed when the user leaves the
  // editor.
  await person.composes('dusk')
  await person.taps('Save')
  await photos.waitFor({ state: 'hidden' })
  const [words, group, rest] = storedBody(diary) as { insert: unknown }[]
  expect([words, group]).toEqual(withPhoto)
  expect(rest?.insert).toMatch(/^\ndusk\n/)
  await person.taps('lake')
  await photos.waitFor()
})

test('a photo that was cut from an entry can be pasted into another one, even after the first is deleted', async ({
  person,
  diary,
}) => {
  const { page } = person
  const picked = await createSolidColourPhoto()
  const photos = page.locator('[contenteditable=true] img')
  await person.taps('Add diary')
  await page.keyboard.type('lake')
  await person.addsPhotos('Album (mixed text and image)', picked)
  await photos.waitFor()
  await person.presses('Control+a')
  await person.presses('Control+x')
  await page.keyboard.type('hut')
  await person.taps('Save')
  await page.locator('article', { hasText: 'hut' }).click({ button: 'right' })
  await person.taps('Delete')
  await person.opensSettings('Recycle bin', 'Clear')
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await person.seesNoMore('hut')
  await person.goesHome()
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
  await person.presses('Control+v')
  await photos.waitFor()
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  const kept = diary.rows<{ path: string }>(
    `SELECT path FROM diary_media JOIN vomo_diary_piece AS entry ON entry.id = diary
     WHERE diary_media.deleted = 0 AND event LIKE '%lake%'`,
  )
  const files = kept.map(({ path }) => readFile(join(diary.home, 'documents/image', path)))
  expect(await Promise.all(files)).toEqual([picked.buffer])
})

test('undo does not change the text behind an open sheet', async ({ person }) => {
  const { page } = person
  const text = page.locator('[contenteditable=true]')
  await person.taps('Add diary')
  await page.keyboard.type('lake')
  await person.taps('Location')
  await expect.poll(() => page.locator('[inert] [contenteditable=true]').count()).toBe(1)
  await person.presses('Control+z')
  expect(await text.innerText()).toBe('lake')
  await person.goesBack()
  await text.focus()
  await person.presses('Control+z')
  expect(await text.innerText()).toBe('\n')
})
