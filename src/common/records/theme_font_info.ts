import { real, text } from './field.ts'
import { record } from './record.ts'

/** The font that a theme brings along. */
export const ThemeFontInfo = record('ThemeFontInfo', {
  fontName: text(),
  fontStyle: text(),
  eventFontSize: real(),
  lineHeight: real(),
  paragraphHeight: real().default(6),
})

export type ThemeFontInfo = ReturnType<typeof ThemeFontInfo.of>
