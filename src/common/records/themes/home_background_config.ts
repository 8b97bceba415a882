import { boolean, integer, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** Settings for the background image of the home page, and for how the page is drawn on it. */
export const HomeBackgroundConfig = record('HomeBackgroundConfig', {
  /** Whether the text in the status bar is dark while the home page is shown. */
  darkStatusBar: boolean().default(false),
  darkTitleBar: boolean().default(false),
  blurBackground: boolean().default(false),
  /** Opacity of the entries' cards on the home page, from 0 to 1. */
  diaryAlpha: real().default(1),
  backgroundAlpha: real().default(1), // unused, keeps what an older app version has stored
  floatingButtonAlpha: real().default(1), // unused, keeps what an older app version has stored
  /**
   * Background image of the home page: a web address, a path within the data folder, or an absolute path. Empty without an
   * image.
   */
  backgroundImage: text().default(''),
  /** Time that distinguishes a new background image from an old one with the same path. */
  updateTime: integer<Instant>().default(0 as Instant),
})

export type HomeBackgroundConfig = ReturnType<typeof HomeBackgroundConfig.of>
