import { ColorExt } from '#common/colour/color_ext.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'

/** What the chosen colour is used for in the new theme: 1 for text only, 2 for backgrounds too. */
export type MagicLevel = 1 | 2

const white = 0xffffffff
const none = 0

/** Creates a whole theme from one colour. The new theme keeps the name and id of the given one, which it replaces. */
export function themeFromColor(
  { name, darkMode, themeId }: Pick<ThemeColor, 'name' | 'darkMode' | 'themeId'>,
  color: number,
  level: MagicLevel,
): ThemeColor {
  const textColor = ColorExt.withSL(color, 0.35, 1)
  const pageColor = level === 1 ? white : ColorExt.withSL(color, 0.95, 1)
  const cardColor = level === 1 ? white : ColorExt.withSL(color, 0.87, 0.66)
  return ThemeColor.of({
    name,
    darkMode,
    themeId,
    primary: textColor,
    onPrimary: white,
    primaryContainer: none,
    onPrimaryContainer: none,
    background: pageColor,
    onBackground: textColor,
    surface: cardColor,
    onSurface: textColor,
    caption: none,
    card: cardColor,
    onCard: textColor,
    tag: textColor,
    onTag: white,
    location: textColor,
    onLocation: white,
    weather: textColor,
    onWeather: white,
    calvorinContainer: none,
    calvorin: none,
    float: none,
    onFloat: none,
    firstButton: none,
    onFirstButton: none,
    secondButton: none,
    onSecondButton: none,
    chip: none,
    onChip: none,
    editText: none,
    onEditText: none,
  })
}
