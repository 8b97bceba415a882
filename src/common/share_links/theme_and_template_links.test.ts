/*
 * Checks that themes and templates survive the way into a link and back, and that unreadable links
 * are turned down. The theme tests start from one shared JSON object and vary only the link's
 * layout or the background. Reading is also tested against links made with Buffer, independently
 * of the code that writes them. Damaged input has to end in null, because the parser catches what
 * decoding throws.
 */
import { expect, test } from 'vitest'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { SchemaHelper } from './theme_and_template_links.ts'

const { toThemeSchema, fromThemeSchema, toTemplateSchema, fromTemplateSchema } = SchemaHelper

/**
 * The names stand on several indented lines, so the split takes any run of whitespace; a single
 * space would leave line breaks in the names.
 */
const slots =
  `primary onPrimary primaryContainer onPrimaryContainer background onBackground surface onSurface caption card
  onCard tag onTag location onLocation weather onWeather calvorinContainer calvorin float onFloat firstButton
  onFirstButton secondButton onSecondButton chip onChip editText onEditText`.split(/\s+/)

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

test('writes and reads theme links in the format of earlier versions', () => {
  const link = `calvorindiary://theme?${encoded(json)}`
  const theme = fromThemeSchema(link)
  expect(theme).toEqual(json)
  // If the theme were null, this would compare null with the link and fail as well.
  expect(theme && toThemeSchema(theme)).toBe(link)
})

test('reads a link that an email has broken into lines', () => {
  const link = toThemeSchema(ThemeColor.fromJson(json))
  expect(fromThemeSchema(`  ${link.replace(/.{76}/g, '$&\r\n')}\n`)).toEqual(json)
})

test('shares a theme with a background from the web, but not with a local file', () => {
  const shareBackground = (backgroundImage: string) => {
    const homeBg = HomeBackgroundConfig.of({ backgroundImage })
    return fromThemeSchema(toThemeSchema({ ...ThemeColor.fromJson(json), homeBg }))?.homeBg?.backgroundImage
  }
  // Only the background is dropped: homeBg arrives as null, and the optional chaining turns that
  // into undefined.
  expect(shareBackground('homeBackground/me.jpg')).toBeUndefined()
  expect(shareBackground('https://example.org/lake.jpg')).toBe('https://example.org/lake.jpg')
})

test('keeps the formats of a shared template', () => {
  // The emoji takes four bytes in UTF-8 and ÿ two, so the text survives only if it is converted to
  // UTF-8 before Base64. The body must be a valid document, or reading would rewrite it as plain
  // text.
  const template = { name: 'Reading notes', content: '[{"insert":"📖 >?~ÿ\\n","attributes":{"header":1}}]' }
  expect(fromTemplateSchema(toTemplateSchema(template))).toEqual(template)
})

test('reads an invalid template body as plain text', () => {
  const link = toTemplateSchema({ name: 'Old', content: '{"insert":' })
  expect(fromTemplateSchema(link)?.content).toBe('[{"insert":"{\\"insert\\":\\n"}]')
})

// Each row breaks one step of reading. The truncated link, for example, keeps 33 of 36 Base64
// characters, which is 198 bits and no whole number of bytes.
test.each([
  ['an empty text', ''],
  ['plain text', 'Look at my template!'],
  ['another scheme', `https://template?${encoded({ name: '', content: '' })}`],
  ['a theme link', `calvorindiary://theme?${encoded(json)}`],
  ['invalid Base64', 'calvorindiary://template?e30!'],
  ['truncated Base64', `calvorindiary://template?${encoded({ name: 'a', content: '' }).slice(0, -3)}`],
  ['invalid UTF-8', `calvorindiary://template?${Buffer.from([0xff, 0xfe]).toString('base64')}`],
  ['invalid JSON', `calvorindiary://template?${Buffer.from('{').toString('base64')}`],
  ['a template without content', `calvorindiary://template?${encoded({ name: 'a' })}`],
])('rejects %s as a template', (_, link) => {
  expect(fromTemplateSchema(link)).toBeNull()
})
