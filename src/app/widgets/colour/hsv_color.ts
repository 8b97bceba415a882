import { toHsl, withHsl } from '#common/colour/color_ext.ts'

/** A colour as hue, saturation, value (brightness) and alpha (opacity). All but the hue are between 0 and 1. */
export interface HsvColor {
  /** Hue as an angle on the colour wheel, in degrees. */
  readonly hue: number
  readonly saturation: number
  readonly value: number
  readonly alpha: number
}

export const HsvColor = {
  fromArgb(argb: number): HsvColor {
    const { hue, saturation, lightness } = toHsl(argb)
    const value = lightness + saturation * Math.min(lightness, 1 - lightness)
    return {
      hue,
      saturation: value === 0 ? 0 : 2 * (1 - lightness / value),
      value,
      alpha: (argb >>> 24) / 255,
    }
  },

  toArgb({ hue, saturation, value, alpha }: HsvColor): number {
    const lightness = value * (1 - saturation / 2)
    const maxDifference = Math.min(lightness, 1 - lightness)
    return withHsl(Math.round(alpha * 255) << 24, {
      hue,
      saturation: maxDifference === 0 ? 0 : (value - lightness) / maxDifference,
      lightness,
    })
  },

  /**
   * Returns the state of a colour picker after it was given the colour `argb`. Grey and black have no hue of their own: as long
   * as `argb` is the colour that the picker itself has reported, the picker keeps the hue that the user has chosen.
   */
  follow: (hsv: HsvColor, argb: number): HsvColor =>
    HsvColor.toArgb(hsv) === argb ? hsv : HsvColor.fromArgb(argb),
}
