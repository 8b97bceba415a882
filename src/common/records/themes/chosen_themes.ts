import { boolean, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/**
 * The themes that the user has chosen for light and dark mode. They are stored here as a whole, so that the page can be drawn
 * before the database is open.
 */
export const CustomThemeConfig = record('CustomThemeConfig', {
  enable: boolean().default(false),
  /** Whether each start shows other themes, chosen at random. */
  random: boolean().default(false),
  /** Id of the chosen theme. */
  name: text().default(''),
  darkThemeName: text().default(''),
  theme: text().default(''),
  darkTheme: text().default(''),
  /** The light theme that was chosen at random for the next start. The next field is the dark one. */
  randomTheme: text().default(''),
  randomDarkTheme: text().default(''),
})

export type CustomThemeConfig = ReturnType<typeof CustomThemeConfig.of>
