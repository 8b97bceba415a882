import { ColorExt } from '#common/colour/color_ext.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { type FontPreference, fontMeasures } from '#common/records/themes/font_preference.ts'
import { ColorHelper } from './color_helper.ts'
import { blendOver, ensureReadable, minReadableOpacity, toneOf } from './contrast.ts'
import { type ThemeData, themeColorNames } from './theme_data.ts'

/** Empty for what `tokens.css` says. */
type Properties = Readonly<Record<`--${string}`, string>>

/** How much ink quiet words have, in percent, unless a theme's ink is too pale for so little. */
const quiet = 68

/** What destroys the whole is red in every theme. */
const danger = { light: 0xffb8172f, dark: 0xffff8a8f }

const isDark = (paper: number) => toneOf(paper) < 50

/** The rules in `tokens.css` go by these. */
export const themeAttributes = ({ darkMode, isCustom }: ThemeData) => ({
  'data-theme': darkMode ? 'dark' : 'light',
  'data-custom': String(isCustom),
})

export function themeProperties(theme: ThemeData): Properties {
  const { darkMode, isCustom, primary, background, surface, onBackground, onSurface, onCard } = theme
  const card = blendOver(theme.card, background)
  const accent = ensureReadable(ColorHelper.accentOf(primary, darkMode), background, surface, card)
  const red = ensureReadable(darkMode ? danger.dark : danger.light, background, surface, card)
  const inks = [
    [onBackground, background],
    [onSurface, surface],
    [onCard, card],
  ] as const
  const caption = inks.reduce((share, [ink, paper]) => minReadableOpacity(share, ink, paper), quiet)
  // Only the generated light theme has a wash; in any other it is as bright as the page.
  const wash = isCustom ? background : darkMode ? 0 : primary
  return {
    ...Object.fromEntries(themeColorNames.map((slot) => [propertyOf(slot), ColorExt.toCss(theme[slot])])),
    '--accent': ColorExt.toCss(accent),
    '--danger': ColorExt.toCss(red),
    // A dark page may have light cards, and what somebody has coloured is to be read on them.
    '--dark-paper': String(Number(isDark(background))),
    '--dark-card': String(Number(isDark(card))),
    '--surface-scheme': isDark(surface) ? 'dark' : 'light',
    '--caption-a': `${caption}%`,
    '--wash': [16, 8, 0].map((shift) => (wash >>> shift) & 0xff).join(' '),
    '--shadow-card': isCustom && card !== background ? 'none' : '',
    '--edge': surface === background ? 'color-mix(in srgb, var(--on-surface) 5%, transparent)' : '',
  }
}

/** A family as CSS names it; the empty text stands for the device's own. */
export const fontFamily = (family: string): string =>
  family === '' ? 'system-ui, sans-serif' : `"${CSS.escape(family)}", var(--own-font)`

/** For the whole diary, or for whatever shows an entry in other letters. */
export function fontProperties(font: FontPreference) {
  /** A theme may come with letters that nobody could read. */
  const measure = (name: keyof typeof fontMeasures) => {
    const [least, most] = fontMeasures[name]
    return clamp(font[name], least, most)
  }
  return {
    '--font': fontFamily(font.fontStyle),
    '--t-entry': `calc(${measure('eventFontSize')} * var(--px)) / ${measure('lineHeight') / 10}`,
    '--paragraph': `${measure('paragraphHeight')}px`,
  } satisfies Properties
}

const propertyOf = (slot: string) => `--${slot.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`)}`
