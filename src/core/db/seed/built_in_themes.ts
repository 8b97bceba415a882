/*
 * Assembles the built-in themes from two tables that are linked only by position: a list of themes
 * and a text with one column of colours for each of them. `themes` cuts the text into rows, picks
 * one column for each theme and passes the combined properties to `ThemeColor.fromJson`, so the
 * row labels serve as property names. The translated title is kept out of these objects. The
 * seeding code asks `titleOf` for it when it writes the JSON, and uses the untranslated name as
 * the id of the row.
 */
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { currentLanguage } from '#common/texts/language.ts'

/**
 * The order must match the columns of `colours`: Dusk Orchard is fifth here and takes the fifth
 * colour of each row. Whoever moves, adds or removes a theme has to do the same in all colour
 * rows. The seeding code also numbers its rows by the place in this list, not by the `position`
 * given here.
 */
const themes: readonly { readonly name: string; readonly themeId?: string; readonly position?: number }[] = [
  { name: 'New Year' },
  { name: 'Irresistible Pink', themeId: 'd6e11b5f8f1ac5e7a2e3f78c528775c7', position: 43 },
  { name: 'Brown and Yellow', themeId: '2d52e3be949998f472edf2914cd1b079', position: 45 },
  { name: 'Unsetting Moonlight', themeId: 'ed942e9883a414a9c7cfb2e10960daab', position: 18 },
  { name: 'Dusk Orchard' },
  { name: 'Blue' },
  { name: 'zzZ~', themeId: 'zzZ~' },
  { name: 'Flaming Red', themeId: 'cefbe93956ec3089eaccbfb2936c3829', position: 68 },
  { name: 'Snow' },
]

/** ARGB colours of the built-in themes: one row for each use of a colour, one column for each theme. */
const colours = `
  primary            FFD03A20 FF373752 FFA27861 FFFDECC1 FF9C9587 FF304269 FFEC3D38 FFD5171E FF728372
  onPrimary          FFFFFFFF FFF0BBE0 FFFDFBEE FF000000 FFC7CDD5 FF91BED4 FFFEC39D FFFBDF9D FFEEF0ED
  primaryContainer   FFF5C285 FFFFDBCE FFFFDBCE FFFDECC1 FF7582A0 FFC4D1EC FF303030 FFFFDBCE FF728372
  onPrimaryContainer FFD03A20 FF370E00 FF370E00 FF000000 FF4D5975 FF000000 FFFEC39D FF370E00 FFD6DBD5
  background         FFFFFFFF FFF0BBE0 FFFDFBEE FF060805 FF2C2F2E FFE3F2FF FF252525 FFEFCF92 FFEEF0ED
  onBackground       FFD03A20 FF373751 FFA27861 FFFDECC1 FF6C7E80 FF001B33 FFFEC39D FFD5171E FF728372
  surface            FFFFFFFF FFF0BBE0 FFF5F2E5 FF181818 FFFDFBF5 FFD9E8F5 FF252525 FFEFCF92 FFFFFFFF
  onSurface          FFD03A20 FF373752 FFA27861 FFFDECC1 FF888C85 FF4D4F52 FFFEC39D FFD5171E FF728372
  caption            FFF5C285 FF4F6165 FF4F6165 FF4F6165 FF99A3AC FF4F6165 FFFEC39D FF4F6165 FF728372
  card               FFF9F6F7 FFEEDFE4 FFE9DDD2 FF181818 FFE8E8E8 FFCADCF4 FF303030 FFF0E2C4 FFFFFFFF
  onCard             FFD03A20 FF373751 FF4E302A FFFDECC1 FF929883 FF304269 FFA5A5A5 FFD5171E FF728372
  tag                FFD03A20 FF373752 FFC69A75 FF181818 FFBABAB4 FFF5E9BE FF252525 FFFFF6D9 FF9CACAC
  onTag              FFFCF3BB FFF0BBE0 FFFCF7E9 FFFDECC1 FFD5DD94 FFF58653 FFD2E4CC FFD5171E FFFFFFFF
  location           FFD03A20 FF373752 FFD8A341 FF181818 FFA2C2C4 FFF2F2F2 FF252525 FFFFA644 FFD6DBD5
  onLocation         FFD7F3BB FFF0BBE0 FFFCF7E9 FFFDECC1 FF6A7163 FF89725B FFFFAA5D FFD5171E FFEEF0ED
  weather            FFD03A20 FF373752 FFFDFBEE FF181818 FFF8F6EF FFE9F1DF FF252525 FFD0E4F2 FFD6DBD5
  onWeather          FFFFE5D1 FFF0BBE0 FFB69270 FFFDECC1 FF3763B5 FF56638A FF85A5CC FFD5171E FFEEF0ED
  calvorinContainer  FFD03A20 FF719057 FF719057 FFFDECC1 4D98A49E FFF0F0F0 FF303030 FF719057 FF728372
  calvorin           FFEFE7BB FFE7F5CF FFE7F5CF FF000000 FF7F9398 FF9DBDC6 FFEC3D38 FFE7F5CF FFFFFFFF
  float              FFD03A20 FFF5E9BE FFF5E9BE FFFDECC1 FFF8F6EF FFABC6DB FF303030 FFF5E9BE FFFFFFFF
  onFloat            FFF5C285 FFF58653 FFF58653 FF000000 FF426069 FF07283B FFEC3D38 FFF58653 FF728372
  firstButton        FFD03A20 FF000000 FF000000 FF000000 FF3B715D FF000000 FF303030 FF000000 FF728372
  onFirstButton      FFF5C285 FFFFFFFF FFFFFFFF FFFFFFFF FF596378 FFFFFFFF FFEC3D38 FFFFFFFF FFFFFFFF
  secondButton       FFB84E50 FFDCD7CB FFDCD7CB FFDCD7CB FFF8F6EF FFC4D1EC FF303030 FFDCD7CB FFEEF0ED
  onSecondButton     FFEFE7BB FFCEC7BA FFCEC7BA FFCEC7BA FF93908A FF202020 FFFEC39D FFCEC7BA FF728372
  chip               FFF0E5DD FFF5E9BE FFF5E9BE FFF5E9BE FF949095 FFF2F2F2 FFF5E9BE FFF5E9BE FFFFFFFF
  onChip             FFD03A20 FFF58653 FFF58653 FF000000 FFF8F6EF FF89725B FFF58653 FFF58653 FF728372
  editText           FFFFFFFF FFF6F6F6 FFF6F6F6 FFFDECC1 FFF6F6F6 00000000 FF303030 FFF6F6F6 FFEEF0ED
  onEditText         FFD03A20 FF201A18 FF201A18 FF000000 FF51515E FF09222D FFFEC39D FF201A18 FF728372
`

/** Titles of the built-in themes in Chinese. A theme that isn't listed has the same title in both languages. */
const chineseTitles: Readonly<Record<string, string>> = {
  'New Year': '新年',
  'Irresistible Pink': '难却粉',
  'Brown and Yellow': '棕与黄',
  'Unsetting Moonlight': '不落的月光',
  'Dusk Orchard': '暮色果园',
  Blue: '蓝',
  'Flaming Red': '烈焰红',
  Snow: '雪',
}

export const VomoThemes = {
  /** Returns the title of a theme in the current language. `name` itself is the theme's key and never translated. */
  titleOf: ({ name }: ThemeColor): string =>
    currentLanguage() === 'en' ? name : (chineseTitles[name] ?? name),

  /** The colour themes that come with the app. */
  get themes(): ThemeColor[] {
    // Trimming comes first, because the text begins and ends with a line break and would otherwise
    // yield a blank row at both ends. The pattern also swallows the indentation, so that each row
    // starts with its label.
    const slots = colours.trim().split(/\s*\n\s*/)
    return themes.map((theme, column) => {
      const colourOf = (slot: string) => {
        // The labels are padded to equal width, so a run of spaces has to count as one separator.
        // Splitting at single spaces would shift the columns.
        const [name, ...columns] = slot.split(/ +/)
        // For Dusk Orchard, `column` is 4, so the row `calvorinContainer` gives 4D98A49E, which
        // becomes the number 0x4d98a49e. Its first byte is the opacity, here less than the full
        // FF. Opaque colours are positive numbers above 2^31. A row with too few columns raises no
        // error at this point.
        return [name, Number.parseInt(columns[column] ?? '', 16)]
      }
      // The colours are spread last, so a row label must not equal a key of the theme list, or the
      // colour would replace that value. Snow, for example, gets `primary: 0xff728372` from the
      // last column.
      return ThemeColor.fromJson({ ...theme, ...Object.fromEntries(slots.map(colourOf)) })
    })
  },
}
