import { withoutExtension } from '#common/files/without_extension.ts'
import { listOf, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'
import { ThemeFontInfo } from './theme_font_info.ts'

const builtInFamily = 'LXGWWenKaiLite'
const builtInName = '霞鹜文楷'

/** Whether the family belongs to an imported file. The others are the app's own font and that of the device (empty). */
const isFileFamily = (family: string) => family !== '' && family !== builtInFamily

const fontFields = record('FontInfo', {
  fontFamily: text().default(''),
  /** Distinguishes the app's own font, that of the device (empty) and imported files. */
  realFontFamily: text().default(''),
  /** The name that is shown. For an imported font, the name of its file. */
  name: text().default(''),
})

export type FontInfo = ReturnType<typeof fontFields.of>

/** A font that the user can choose. */
export const FontInfo = {
  ...fontFields,

  /** Returns the font for a file. Its family is the file's name without the extension. */
  ofFile(name: string): FontInfo {
    const family = withoutExtension(name)
    return { fontFamily: family, realFontFamily: family, name }
  },
  /** Returns the text that is shown for a stored name. */
  title: (name: string): string => (name === builtInName ? S.builtInFont : withoutExtension(name)),
  isFileFont: ({ realFontFamily }: FontInfo): boolean => isFileFamily(realFontFamily),
}

const fields = record('FontPreference', {
  /** The name that is shown. For an imported font, the name of its file. */
  fontName: text().default(builtInName),
  /** The font's family. Empty for the font of the device. */
  fontStyle: text().default(builtInFamily),
  eventFontSize: real().default(18),
  /** Line height in tenths of the font size. */
  lineHeight: real().default(15),
  paragraphHeight: real().default(6),
  fontList: listOf(FontInfo).default([]),
})

export type FontPreference = ReturnType<typeof fields.of>

/** Smallest and largest value that the user can set. */
export const fontLimits = {
  eventFontSize: [10, 32],
  lineHeight: [10, 30],
  paragraphHeight: [0, 30],
} as const

/** The font of the app, and the sizes for the text of entries. */
export const FontPreference = {
  ...fields,

  /** The preference that is used until the user chooses a font. */
  builtIn: fields.of({
    fontList: [{ fontFamily: builtInFamily, realFontFamily: builtInFamily, name: builtInName }],
  }),
}

export const Font = {
  isFileFont: ({ fontStyle }: FontPreference): boolean => isFileFamily(fontStyle),

  toThemeFont: ({ fontList, ...font }: FontPreference): ThemeFontInfo => ThemeFontInfo.of(font),
}
