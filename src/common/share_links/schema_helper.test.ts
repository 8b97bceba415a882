/*
 * Sends themes and templates through a link and back and compares what arrives. One JSON object
 * serves the theme tests as input and as expected result. Some links are built by hand with
 * Buffer, so a mistake that writing and reading have in common still shows. The table at the end
 * holds links that must give null instead of an error.
 */
import { expect, test } from 'vitest'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { ThemeColor } from '#common/records/themes/theme_color.ts'
import { SchemaHelper } from './schema_helper.ts'

const { toThemeSchema, fromThemeSchema, toTemplateSchema, fromTemplateSchema } = SchemaHelper

const slots =
  `primary onPrimary primaryContainer onPrimaryContainer background onBackground surface onSurface caption card
  onCard tag onTag location onLocation weather onWeather calvorinContainer calvorin float onFloat firstButton
  onFirstButton secondButton onSecondButton chip onChip editText onEditText`.split(/\s+/)

/**
 * Each slot gets a colour of its own, so that swapped fields are noticed: primary is 4278190080,
 * onPrimary 4278190081.
 */
const json = {
  name: '初雪 ❄',
  darkMode: true,
  ...Object.fromEntries(slots.map((slot, index) => [slot, 0xff000000 + index])),
  themeId: 'snow',
  position: 3,
  homeBg: null,
  fontConfig: null,
}
const encoded = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64')

test('a theme travels as the link that older diaries read, and comes back from theirs', () => {
  const link = `calvorindiary://theme?${encoded(json)}`
  const theme = fromThemeSchema(link)
  expect(theme).toEqual(json)
  // Compares the link character by character, so the order of the JSON fields counts too.
  expect(theme && toThemeSchema(theme)).toBe(link)
})

test('a link comes whole out of a mail that broke it into lines', () => {
  const link = toThemeSchema(ThemeColor.fromJson(json))
  // Puts CRLF after every 76 characters and blanks around the link. All of it must go before the
  // scheme is matched, as the pattern is anchored at the start.
  expect(fromThemeSchema(`  ${link.replace(/.{76}/g, '$&\r\n')}\n`)).toEqual(json)
})

test('a background from this device stays here, one from the web goes along', () => {
  const sent = (backgroundImage: string) => {
    const homeBg = HomeBackgroundConfig.of({ backgroundImage })
    return fromThemeSchema(toThemeSchema({ ...ThemeColor.fromJson(json), homeBg }))?.homeBg?.backgroundImage
  }
  // The link carries homeBg as null, hence undefined here.
  expect(sent('homeBackground/me.jpg')).toBeUndefined()
  expect(sent('https://example.org/lake.jpg')).toBe('https://example.org/lake.jpg')
})

test('a template travels with its formats', () => {
  const template = { name: 'Reading notes', content: '[{"insert":"📖 >?~ÿ\\n","attributes":{"header":1}}]' }
  expect(fromTemplateSchema(toTemplateSchema(template))).toEqual(template)
})

test('a template whose body is no document is the text that it is', () => {
  const link = toTemplateSchema({ name: 'Old', content: '{"insert":' })
  // The ten characters of the broken body become one insert, closed by a line break.
  expect(fromTemplateSchema(link)?.content).toBe('[{"insert":"{\\"insert\\":\\n"}]')
})

// The first three fail at the pattern, the theme at its host, the others while decoding or
// parsing.
test.each([
  ['nothing', ''],
  ['words', 'Look at my template!'],
  ['another scheme', `https://template?${encoded({ name: '', content: '' })}`],
  ['a theme', `calvorindiary://theme?${encoded(json)}`],
  ['no Base64', 'calvorindiary://template?e30!'],
  ['Base64 that breaks off', `calvorindiary://template?${encoded({ name: 'a', content: '' }).slice(0, -3)}`],
  ['no UTF-8', `calvorindiary://template?${Buffer.from([0xff, 0xfe]).toString('base64')}`],
  ['no JSON', `calvorindiary://template?${Buffer.from('{').toString('base64')}`],
  ['half a template', `calvorindiary://template?${encoded({ name: 'a' })}`],
])('%s is no template', (_, link) => {
  expect(fromTemplateSchema(link)).toBeNull()
})
