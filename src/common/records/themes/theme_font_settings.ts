/*
 * Defines the font record that a theme can carry; only the paragraph height may be left out.
 */
import { real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Font settings that belong to a theme. */
export const ThemeFontInfo = record('ThemeFontInfo', {
  fontName: text(),
  fontStyle: text(),
  eventFontSize: real(),
  lineHeight: real(),
  paragraphHeight: real().default(6),
})

export type ThemeFontInfo = ReturnType<typeof ThemeFontInfo.of>
