/*
 * Builds the stock with which a market opens: themes from a text table and templates from an
 * object, both turned into `MarketItem`s by `createItem`. A theme's content is the link that
 * `linkOf` makes from its eight colours, a template's content is its text as JSON. The result
 * comes from a function, so that each caller gets lists of its own.
 */
import { newCustomTheme } from '#app/theme/theme_being_edited/new_custom_theme.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'

/** A theme or template as the market server stores it. */
export interface MarketItem {
  readonly uid: string
  readonly name: string
  readonly author: string
  readonly content: string
  readonly email: string
  readonly source: string
  readonly created_at: string
  /** Whether the theme or template is approved (1) or still waits for review (0). */
  readonly status: number
}

/**
 * Themes of the test server, one in each line: name, author, and four pairs of a background and its text colour, for page,
 * card, primary colour and surface.
 */
const themes = `
  Night ferry,    Ruben,  #131a2a, #dfe6f5, #1f2a42, #dbe5fb, #f0b45f, #2a1a02, #2a3751, #dbe5fb
  Plum jam,       Ilse,   #faf1f3, #3d1a2c, #f1dbe3, #5c2540, #7d3f5e, #ffffff, #ffffff, #4a2236
  Kitchen at six, Marit,  #fff7e6, #4a2f0a, #ffe7bd, #5d3a06, #b4500f, #ffffff, #fffdf7, #5d3a06
  First frost,    Oskar,  #f1f6f8, #1b3740, #d9e9ee, #1f4a55, #2f6f80, #ffffff, #ffffff, #23505c
  Wall moss,      Hanne,  #eff2e7, #2b3618, #d8e1c6, #37451f, #5a6d33, #ffffff, #fbfcf7, #37451f
  Reading lamp,   Jon A., #1b1713, #f0e0c8, #2c251e, #f3dfc0, #e9b872, #2b1a05, #3a3027, #f3dfc0
  Wet slate,      T. Moe, #e8ecee, #26323a, #d3dce0, #2c3a42, #46525c, #ffffff, #f8fafb, #2c3a42
  Lavender row,   Priya,  #f5f2fb, #2f2350, #e3dbf3, #41306b, #66519f, #ffffff, #ffffff, #41306b
  Old tram,       Ruben,  #f7f0e3, #45241a, #e8d8bd, #5a2a1c, #98301f, #ffffff, #fffaf0, #5a2a1c
  Sea glass,      Hanne,  #eff8f3, #143d31, #d0eadd, #17493a, #2a755e, #ffffff, #ffffff, #17493a`

/**
 * The key is the template's name; the pair holds its author and its text.
 */
const templates = {
  'Three good things': ['Hanne', 'Three things that were good today:\n1. \n2. \n3. \n'],
  'A letter to myself': ['Ruben', 'Dear me,\n\nI am writing this on an ordinary day.\n'],
  'Night walk': ['Priya', 'Where I went:\nWhat I heard:\nWhat I left there:\n'],
} as const

/**
 * The `uid` comes from the name, so "Kitchen at six" becomes `kitchen_at_six`; two items of one
 * kind therefore need different names. With status 1 they are on offer without a review.
 */
const createItem = (name: string, author: string, content: string): MarketItem => ({
  uid: name.toLowerCase().replaceAll(' ', '_'),
  name,
  author,
  content,
  email: '',
  source: 'Calvorin日记',
  created_at: '2026-10-01 08:00:00',
  status: 1,
})

export const initialMarketItems = () => ({
  themes: themes
    .trim()
    .split('\n')
    .map((line) => {
      // Commas separate the fields, so a name or author cannot contain one. "Night ferry" yields a
      // name, an author and eight colours, the first being `#131a2a`; trimming removes the padding
      // of the columns.
      const [name = '', author = '', ...colours] = line.split(',').map((part) => part.trim())
      return createItem(
        name,
        author,
        linkOf(
          name,
          colours.map((colour) => ColorHelper.stringToColor(colour) ?? 0),
        ),
      )
    }),
  templates: Object.entries(templates).map(([name, [author, text]]) =>
    createItem(name, author, JSON.stringify([{ insert: text }])),
  ),
})

/**
 * Colours are taken by position: the first four are page and card, the next four primary and
 * surface. The new custom theme is spread first, so that it fills in whatever is not set here and
 * the given colours win over it. Tag, location and weather reuse the surface pair.
 */
function linkOf(name: string, colours: readonly number[]): string {
  const [background = 0, onBackground = 0, card = 0, onCard = 0] = colours
  const [primary = 0, onPrimary = 0, surface = 0, onSurface = 0] = colours.slice(4)
  const chips = { tag: surface, onTag: onSurface, location: surface, onLocation: onSurface }
  return SchemaHelper.toThemeSchema({
    ...newCustomTheme(),
    name,
    background,
    onBackground,
    card,
    onCard,
    primary,
    onPrimary,
    surface,
    onSurface,
    ...chips,
    weather: surface,
    onWeather: onSurface,
  })
}
