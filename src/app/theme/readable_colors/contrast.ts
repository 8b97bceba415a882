import { Contrast, Hct, lstarFromArgb } from '@material/material-color-utilities'
import { ColorExt } from '#common/colour/color_ext.ts'

/** Minimum contrast ratios of text and of icons to their background. */
const minTextContrast = 4.5
const minIconContrast = 3
/**
 * Contrast ratio to which a colour is corrected that isn't readable. It is higher than necessary, because rounding the colour
 * can lower it.
 */
const targetContrast = 4.6

const tones = Array.from({ length: 101 }, (_, tone) => tone)

/** Returns the lightness of a colour, from 0 for black to 100 for white. */
export const lightnessOf = (argb: number): number => lstarFromArgb(argb)

/** Returns the opaque colour that is visible when a translucent colour lies on a background. */
export function blendOver(argb: number, background: number): number {
  const opacity = (argb >>> 24) / 255
  const mix = (shift: number) =>
    Math.round(((argb >>> shift) & 0xff) * opacity + ((background >>> shift) & 0xff) * (1 - opacity)) << shift
  return (0xff000000 | mix(16) | mix(8) | mix(0)) >>> 0
}

export function contrastOf(textColor: number, background: number): number {
  return Contrast.ratioOfTones(lightnessOf(blendOver(textColor, background)), lightnessOf(background))
}

/**
 * Returns the text colour itself if it is readable on all backgrounds, otherwise the nearest lighter or darker tone that is.
 */
export function ensureReadable(textColor: number, ...backgrounds: readonly number[]): number {
  if (backgrounds.every((background) => contrastOf(textColor, background) >= minTextContrast))
    return textColor
  const { hue, chroma, tone: ownTone } = Hct.fromInt(textColor)
  // If one background is light and another one dark, there may be no tone that is readable on both. The one with the best
  // contrast is used then.
  const backgroundTones = backgrounds.map(lightnessOf)
  const contrastAt = (tone: number) =>
    Math.min(targetContrast, ...backgroundTones.map((background) => Contrast.ratioOfTones(tone, background)))
  const nearest = tones.toSorted((a, b) => Math.abs(a - ownTone) - Math.abs(b - ownTone))
  const best = nearest.reduce((best, tone) => (contrastAt(tone) > contrastAt(best) ? tone : best))
  return Hct.from(hue, chroma, best).toInt() >>> 0
}

/** Like `ensureReadable`, for icons and for the few bold texts on buttons. They need less contrast. */
export const ensureVisible = (textColor: number, background: number): number =>
  contrastOf(textColor, background) >= minIconContrast ? textColor : ensureReadable(textColor, background)

/** Returns the lowest opacity, in percent and starting at `opacity`, at which text is readable on its background. */
export function minReadableOpacity(opacity: number, textColor: number, background: number): number {
  let percent = opacity
  while (
    percent < 100 &&
    contrastOf(ColorExt.withOpacity(textColor, percent / 100), background) < targetContrast
  )
    percent++
  return percent
}
