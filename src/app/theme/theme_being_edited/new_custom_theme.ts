/*
 * Builds the theme that the editor shows before the user has changed anything. Its name contains
 * the current time. Most colours are fixed, and the others are taken from a light theme generated
 * from the orange preset. The colours are stored as they stand and only corrected when drawn:
 * `onBackground`, for example, is too pale for `background`, so `ThemeHelper` draws it in a darker
 * tone.
 */
import { VomoColor } from '#app/theme/preset_seed_colors.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Returns the colours with which the user starts to edit a new custom theme. The theme has no id until it is saved. */
export function newCustomTheme(): ThemeColor {
  // `false` asks for the light variant, which suits the light fixed colours below.
  const generated = ColorHelper.generateColor(false, VomoColor.orange.color)
  return ThemeColor.of({
    name: `Theme_${TimeHelper.getNowFileName()}`,
    primary: 0xff75856f,
    onPrimary: 0xffffffff,
    primaryContainer: generated.primaryContainer,
    onPrimaryContainer: generated.onPrimaryContainer,
    background: 0xfff4eeca,
    onBackground: 0xffabb4aa,
    surface: 0xffb4c9c4,
    onSurface: 0xff628597,
    caption: 0xff4f6165,
    card: 0xffcdd9b5,
    onCard: 0xff52735e,
    tag: 0xfffff6d9,
    onTag: 0xff570026,
    location: 0xffffa644,
    onLocation: 0xff002d40,
    weather: 0xffd0e4f2,
    onWeather: 0xff85a5cc,
    calvorinContainer: 0xff719057,
    calvorin: 0xffe7f5cf,
    float: 0xfff5e9be,
    onFloat: 0xfff58653,
    firstButton: 0xff000000,
    onFirstButton: 0xffffffff,
    secondButton: 0xffdcd7cb,
    onSecondButton: 0xffcec7ba,
    chip: 0xfff5e9be,
    onChip: 0xfff58653,
    editText: generated.background,
    onEditText: generated.onBackground,
  })
}
