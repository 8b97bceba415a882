import { boolean, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/**
 * The themes that the user has chosen for light and dark mode. This setting contains the complete themes, so that the page can
 * be drawn before the database is open.
 */
export const CustomThemeConfig = record('CustomThemeConfig', {
  enable: boolean().default(false),
  /** Whether the app shows other themes after each start, chosen at random. */
  random: boolean().default(false),
  /** Id of the theme for light mode. */
  name: text().default(''),
  darkThemeName: text().default(''),
  theme: text().default(''),
  darkTheme: text().default(''),
  /** Light theme that was chosen at random for the next start. */
  randomTheme: text().default(''),
  randomDarkTheme: text().default(''),
})

export type CustomThemeConfig = ReturnType<typeof CustomThemeConfig.of>
