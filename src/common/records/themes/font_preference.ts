import { withoutExtension } from '#common/files/without_extension.ts'
import { listOf, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'
import { ThemeFontInfo } from './theme_font_info.ts'

const builtInFamily = 'LXGWWenKaiLite'
const builtInName = '霞鹜文楷'

const fontFields = record('FontInfo', {
  fontFamily: text().default(''),
  /** Tells the diary's own font, the device's (empty) and imported files apart. */
  realFontFamily: text().default(''),
  /** As it is shown; for an imported font its file's name. */
  name: text().default(''),
})

export type FontInfo = ReturnType<typeof fontFields.of>

/** A font that the person can choose. */
export const FontInfo = {
  ...fontFields,

  /** The entry of a font file: its family has the file's name. */
  ofFile(name: string): FontInfo {
    const family = withoutExtension(name)
    return { fontFamily: family, realFontFamily: family, name }
  },
  /** What the person reads of a name as it is stored. */
  title: (name: string): string => (name === builtInName ? S.builtInFont : withoutExtension(name)),
  isDefaultFont: ({ realFontFamily }: FontInfo): boolean => realFontFamily === builtInFamily,
  isSystemFont: ({ realFontFamily }: FontInfo): boolean => realFontFamily === '',
  isFileFont: (font: FontInfo): boolean => !FontInfo.isDefaultFont(font) && !FontInfo.isSystemFont(font),
}

const fields = record('FontPreference', {
  /** As it is shown; for an imported font its file's name. */
  fontName: text().default(builtInName),
  /** The font's family; empty for the device's own. */
  fontStyle: text().default(builtInFamily),
  eventFontSize: real().default(18),
  /** In tenths of the font's size. */
  lineHeight: real().default(15),
  paragraphHeight: real().default(6),
  fontList: listOf(FontInfo).default([]),
})

export type FontPreference = ReturnType<typeof fields.of>

/** From and to which value people can set them. */
export const fontMeasures = {
  eventFontSize: [10, 32],
  lineHeight: [10, 30],
  paragraphHeight: [0, 30],
} as const

/** The font of the whole diary, and the measures of its entries. */
export const FontPreference = {
  ...fields,

  /** What holds until the person chooses. */
  builtIn: fields.of({
    fontList: [{ fontFamily: builtInFamily, realFontFamily: builtInFamily, name: builtInName }],
  }),
}

export const Font = {
  isDefaultFont: ({ fontStyle }: FontPreference): boolean => fontStyle === builtInFamily,
  isSystemFont: ({ fontStyle }: FontPreference): boolean => fontStyle === '',
  isFileFont: (font: FontPreference): boolean => !Font.isDefaultFont(font) && !Font.isSystemFont(font),

  toThemeFont: ({ fontList, ...font }: FontPreference): ThemeFontInfo => ThemeFontInfo.of(font),
}

export const ThemeFont = {
  toFontPreference: (font: ThemeFontInfo): FontPreference => FontPreference.of(font),

  /** The letters and their measures, on two lines. */
  fontInfo({ fontStyle, eventFontSize, lineHeight }: ThemeFontInfo): string {
    const height = real().kind.toJsonText(lineHeight / 10)
    return `${fontStyle}\n(Size: ${Math.trunc(eventFontSize)} Height: ${height})`
  },
}
