/*
 * Builds the ready-made themes from small palettes of ten colours. Each palette passes through
 * `themeFromPalette`, which spreads its colours over the many fields of a `ThemeColor` and mixes
 * the softer tones itself. The list is a function rather than a constant, so that names and
 * descriptions are read from `S` at each call and follow a change of language.
 */
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import { ThemeColor } from './theme_colours_font_and_background.ts'

/** A theme that the introduction offers for a new diary. */
export interface StarterTheme {
  /**
   * Identifies the offer only. It isn't copied into the theme, whose `themeId` keeps its default
   * until a caller sets it.
   */
  readonly id: string
  /** Text that says what the theme is suited for. */
  readonly description: string
  readonly theme: ThemeColor
}

interface Palette {
  readonly background: number
  readonly card: number
  /**
   * Text on the background, and also on the soft mix of accent and background.
   */
  readonly ink: number
  readonly cardInk: number
  readonly onAccent: number
  /**
   * Text on surfaces and in input fields. At 64 % opacity it also becomes the caption colour.
   */
  readonly surfaceInk: number
  readonly tagInk: number
  /**
   * Colours the main button and other highlights, and is the starting point of the soft and
   * weather tones.
   */
  readonly accent: number
  readonly surface: number
  readonly tag: number
}

/**
 * `darkMode` only sets the theme's flag and changes no colour, so a dark palette must itself bring
 * light inks and dark grounds.
 */
function themeFromPalette(name: string, palette: Palette, darkMode = false): ThemeColor {
  const { background, card, ink, cardInk, onAccent, surfaceInk, tagInk, accent, surface, tag } = palette
  // Lies 72 % of the way from accent to background. For the morning theme, red goes from 75
  // towards 247: 75 + 172 × 0.72 is about 199.
  const soft = ColorExt.lerp(accent, background, 0.72)
  return ThemeColor.of({
    name,
    darkMode,
    primary: accent,
    onPrimary: onAccent,
    primaryContainer: soft,
    onPrimaryContainer: ink,
    background,
    onBackground: ink,
    surface,
    onSurface: surfaceInk,
    caption: ColorExt.withOpacity(surfaceInk, 0.64),
    card,
    onCard: cardInk,
    tag,
    onTag: tagInk,
    location: soft,
    onLocation: ink,
    weather: ColorExt.lerp(accent, surface, 0.78),
    onWeather: accent,
    calvorinContainer: soft,
    calvorin: accent,
    float: accent,
    onFloat: onAccent,
    firstButton: accent,
    onFirstButton: onAccent,
    secondButton: card,
    onSecondButton: cardInk,
    chip: ColorExt.lerp(tag, surface, 0.35),
    onChip: tagInk,
    editText: surface,
    onEditText: surfaceInk,
  })
}

/** Returns the themes that the introduction offers for a new diary. Names and descriptions are in the current language. */
export const starterThemes = (): readonly StarterTheme[] => [
  {
    id: 'morning',
    description: S.starterMorningDesc,
    theme: themeFromPalette(S.starterMorning, {
      background: 0xfff7f3e8,
      card: 0xffe7efd9,
      ink: 0xff26362f,
      cardInk: 0xff345747,
      onAccent: 0xffffffff,
      surfaceInk: 0xff2d3a34,
      tagInk: 0xff2e5c4d,
      accent: 0xff4b7d67,
      surface: 0xffffffff,
      tag: 0xffd8efe7,
    }),
  },
  {
    id: 'night',
    description: S.starterNightDesc,
    theme: themeFromPalette(
      S.starterNight,
      {
        background: 0xff16181d,
        card: 0xff2d313a,
        ink: 0xffe8eaf0,
        cardInk: 0xffdadde6,
        onAccent: 0xff19213a,
        surfaceInk: 0xffe6e8ed,
        tagInk: 0xffdce3ff,
        accent: 0xffb8c7ff,
        surface: 0xff22252c,
        tag: 0xff3e4658,
      },
      true,
    ),
  },
  {
    id: 'film',
    description: S.starterFilmDesc,
    theme: themeFromPalette(S.starterFilm, {
      background: 0xfff8efe6,
      card: 0xfff0d5c2,
      ink: 0xff3f2d27,
      cardInk: 0xff6d4234,
      onAccent: 0xffffffff,
      surfaceInk: 0xff4a332b,
      tagInk: 0xff6a4a19,
      accent: 0xffb26047,
      surface: 0xfffffbf6,
      tag: 0xfff7e1a6,
    }),
  },
  {
    id: 'paper',
    description: S.starterPaperDesc,
    theme: themeFromPalette(S.starterPaper, {
      background: 0xfffafaf8,
      card: 0xfff0f0ec,
      ink: 0xff242424,
      cardInk: 0xff3f3f3f,
      onAccent: 0xffffffff,
      surfaceInk: 0xff2f2f2f,
      tagInk: 0xff333333,
      accent: 0xff333333,
      surface: 0xffffffff,
      tag: 0xffe8e8e2,
    }),
  },
  {
    id: 'salt',
    description: S.starterSaltDesc,
    theme: themeFromPalette(S.starterSalt, {
      background: 0xffeff6f7,
      card: 0xffd7e7e9,
      ink: 0xff22343a,
      cardInk: 0xff315866,
      onAccent: 0xffffffff,
      surfaceInk: 0xff273c42,
      tagInk: 0xff664c2c,
      accent: 0xff41748c,
      surface: 0xffffffff,
      tag: 0xffeaddc8,
    }),
  },
]
