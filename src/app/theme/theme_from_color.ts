import { ColorExt } from '#common/colour/color_ext.ts'
import { ThemeColor } from '#common/records/themes/theme_color.ts'

/** How far a colour reaches: 1 into the words, 2 into the papers too. */
export type MagicLevel = 1 | 2

const white = 0xffffffff
const none = 0

/** Makes a whole theme of one colour, in the place of another theme. */
export function themeFromColor(
  { name, darkMode, themeId }: Pick<ThemeColor, 'name' | 'darkMode' | 'themeId'>,
  color: number,
  level: MagicLevel,
): ThemeColor {
  const ink = ColorExt.withSL(color, 0.35, 1)
  const page = level === 1 ? white : ColorExt.withSL(color, 0.95, 1)
  const paper = level === 1 ? white : ColorExt.withSL(color, 0.87, 0.66)
  return ThemeColor.of({
    name,
    darkMode,
    themeId,
    primary: ink,
    onPrimary: white,
    primaryContainer: none,
    onPrimaryContainer: none,
    background: page,
    onBackground: ink,
    surface: paper,
    onSurface: ink,
    caption: none,
    card: paper,
    onCard: ink,
    tag: ink,
    onTag: white,
    location: ink,
    onLocation: white,
    weather: ink,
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
