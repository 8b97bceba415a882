import { boolean, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/**
 * Which themes the person has chosen for a light and for a dark device. Whole copies of them lie here, so that the
 * diary can be drawn before it has a database.
 */
export const CustomThemeConfig = record('CustomThemeConfig', {
  enable: boolean().default(false),
  /** Whether each start brings themes that were drawn by lot. */
  random: boolean().default(false),
  /** The chosen theme's id. */
  name: text().default(''),
  darkThemeName: text().default(''),
  theme: text().default(''),
  darkTheme: text().default(''),
  /** Drawn for the next start. */
  randomTheme: text().default(''),
  randomDarkTheme: text().default(''),
})

export type CustomThemeConfig = ReturnType<typeof CustomThemeConfig.of>
