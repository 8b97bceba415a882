import { withoutExtension } from '#common/files/without_extension.ts'
import { listOf, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'
import { ThemeFontInfo } from './theme_font_settings.ts'

const builtInFamily = 'LXGWWenKaiLite'
const builtInName = '霞鹜文楷'

/**
 * Whether a font family belongs to a font file that the user has imported. The other families are the app's own font and, as an
 * empty string, the font of the device.
 */
const isFileFamily = (family: string) => family !== '' && family !== builtInFamily

const fontFields = record('FontInfo', {
  fontFamily: text().default(''),
  /**
   * Family of the font: that of the app's own font, that of an imported file, or an empty string for the font of the device.
   */
  realFontFamily: text().default(''),
  /** Name of the font. For an imported font, this is the name of its file. */
  name: text().default(''),
})

export type FontInfo = ReturnType<typeof fontFields.of>

/** A font that the user can choose for the app. */
export const FontInfo = {
  ...fontFields,

  /** Returns the font for an imported font file. Its family is the file's name without the extension. */
  ofFile(name: string): FontInfo {
    const family = withoutExtension(name)
    return { fontFamily: family, realFontFamily: family, name }
  },
  /** Returns the name that the user sees for a font, given the stored name. */
  title: (name: string): string => (name === builtInName ? S.builtInFont : withoutExtension(name)),
  isFileFont: ({ realFontFamily }: FontInfo): boolean => isFileFamily(realFontFamily),
}

const fields = record('FontPreference', {
  /** Name of the font. For an imported font, this is the name of its file. */
  fontName: text().default(builtInName),
  /** Family of the font. Empty for the font of the device. */
  fontStyle: text().default(builtInFamily),
  eventFontSize: real().default(18),
  /** Line height of an entry's text in tenths of the font size: 15 means 1.5. */
  lineHeight: real().default(15),
  paragraphHeight: real().default(6),
  fontList: listOf(FontInfo).default([]),
})

export type FontPreference = ReturnType<typeof fields.of>

/** Smallest and largest font size, line height and paragraph spacing that the user can set. */
export const fontLimits = {
  eventFontSize: [10, 32],
  lineHeight: [10, 30],
  paragraphHeight: [0, 30],
} as const

/** Font of the app, and font size and spacing for the text of entries. */
export const FontPreference = {
  ...fields,

  /** Font settings that are used until the user chooses a font. */
  builtIn: fields.of({
    fontList: [{ fontFamily: builtInFamily, realFontFamily: builtInFamily, name: builtInName }],
  }),
}

export const Font = {
  isFileFont: ({ fontStyle }: FontPreference): boolean => isFileFamily(fontStyle),

  toThemeFont: ({ fontList, ...font }: FontPreference): ThemeFontInfo => ThemeFontInfo.of(font),
}
