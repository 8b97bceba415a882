import { boolean, integer, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

/** The picture behind the home list, and how the page stands out from it. */
export const HomeBackgroundConfig = record('HomeBackgroundConfig', {
  /** Dark here and in the next one: the writing, not what is behind it. */
  darkStatusBar: boolean().default(false),
  darkTitleBar: boolean().default(false),
  blurBackground: boolean().default(false),
  /** How much the cards cover the picture, from 0 to 1. */
  diaryAlpha: real().default(1),
  backgroundAlpha: real().default(1), // kept as an earlier version left it
  floatingButtonAlpha: real().default(1), // kept as an earlier version left it
  /** A web link, a path below the data root or a whole path; empty for no picture. */
  backgroundImage: text().default(''),
  /** Tells a new picture from an old one under the same path. */
  updateTime: integer<Millis>().default(0 as Millis),
})

export type HomeBackgroundConfig = ReturnType<typeof HomeBackgroundConfig.of>
