import { text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A theme that another user has published, as the publisher's server returns it. */
export const MarketTheme = record('MarketTheme', {
  uid: text().default(''),
  name: text().default(''),
  author: text().default(''),
  /** Link that contains the whole theme. */
  content: text().default(''),
  source: text().default(''),
  created_at: text().default(''),
})

export type MarketTheme = ReturnType<typeof MarketTheme.of>

/** Lists of themes that the publisher's server offers, each with the number that the server uses for it. */
export const marketThemeLists = { all: 0, recommended: 1, recent: 2, review: 3 } as const
export type MarketThemeList = keyof typeof marketThemeLists
