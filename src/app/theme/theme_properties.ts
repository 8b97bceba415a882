import { ColorExt } from '#common/colour/color_ext.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { type FontPreference, fontLimits } from '#common/records/themes/font_preference.ts'
import { blendOver, ensureReadable, lightnessOf, minReadableOpacity } from './readable_colors/contrast.ts'
import { type ThemeData, themeColorNames } from './theme_data.ts'
import { ColorHelper } from './theme_from_seed_color/color_helper.ts'

/** CSS variables and their values. With an empty value, the variable keeps its value from `tokens.css`. */
type Properties = Readonly<Record<`--${string}`, string>>

/** Opacity of secondary text in percent. Themes with a pale text colour need more. */
const secondaryOpacity = 68

/** Buttons that delete something important are red in every theme. */
const dangerColors = { light: 0xffb8172f, dark: 0xffff8a8f }

const isDark = (background: number) => lightnessOf(background) < 50

/** Attributes of an element by which `tokens.css` chooses the rules for its theme. */
export const themeAttributes = ({ darkMode, isCustom }: ThemeData) => ({
  'data-theme': darkMode ? 'dark' : 'light',
  'data-custom': String(isCustom),
})

export function themeProperties(theme: ThemeData): Properties {
  const { darkMode, isCustom, primary, background, surface, onBackground, onSurface, onCard } = theme
  const card = blendOver(theme.card, background)
  const accent = ensureReadable(ColorHelper.accentOf(primary, darkMode), background, surface, card)
  const dangerColor = ensureReadable(
    darkMode ? dangerColors.dark : dangerColors.light,
    background,
    surface,
    card,
  )
  const textColors = [
    [onBackground, background],
    [onSurface, surface],
    [onCard, card],
  ] as const
  const captionOpacity = textColors.reduce(
    (opacity, [color, backgroundColor]) => minReadableOpacity(opacity, color, backgroundColor),
    secondaryOpacity,
  )
  // Only the generated light theme has a coloured gradient at the top of the home page.
  const gradientColor = isCustom ? background : darkMode ? 0 : primary
  return {
    ...Object.fromEntries(themeColorNames.map((slot) => [propertyOf(slot), ColorExt.toCss(theme[slot])])),
    '--accent': ColorExt.toCss(accent),
    '--danger': ColorExt.toCss(dangerColor),
    // A dark page may have light cards. Text to which the user has given a colour must be readable on both.
    '--dark-paper': String(Number(isDark(background))),
    '--dark-card': String(Number(isDark(card))),
    '--surface-scheme': isDark(surface) ? 'dark' : 'light',
    '--caption-a': `${captionOpacity}%`,
    '--wash': [16, 8, 0].map((shift) => (gradientColor >>> shift) & 0xff).join(' '),
    '--shadow-card': isCustom && card !== background ? 'none' : '',
    '--edge': surface === background ? 'color-mix(in srgb, var(--on-surface) 5%, transparent)' : '',
  }
}

/** Returns the CSS value for a font family. An empty `family` means the font of the device. */
export const fontFamily = (family: string): string =>
  family === '' ? 'system-ui, sans-serif' : `"${CSS.escape(family)}", var(--own-font)`

/** Returns the CSS variables of a font, for the whole app or for a component that shows an entry in another font. */
export function fontProperties(font: FontPreference) {
  /** Limits a font size or distance, because a theme may contain one with which nobody can read the text. */
  const clampedSize = (name: keyof typeof fontLimits) => {
    const [least, most] = fontLimits[name]
    return clamp(font[name], least, most)
  }
  return {
    '--font': fontFamily(font.fontStyle),
    '--t-entry': `calc(${clampedSize('eventFontSize')} * var(--px)) / ${clampedSize('lineHeight') / 10}`,
    '--paragraph': `${clampedSize('paragraphHeight')}px`,
  } satisfies Properties
}

const propertyOf = (slot: string) => `--${slot.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`)}`
