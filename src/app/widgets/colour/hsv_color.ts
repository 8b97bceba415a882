import { toHsl, withHsl } from '#common/colour/color_ext.ts'

/** A colour as one looks for it: which one, how strong, how bright, how dense. */
export interface HsvColor {
  /** In degrees. */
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
    const reach = Math.min(lightness, 1 - lightness)
    return withHsl(Math.round(alpha * 255) << 24, {
      hue,
      saturation: reach === 0 ? 0 : (value - lightness) / reach,
      lightness,
    })
  },

  /**
   * What a picker goes on with when its owner gives it a colour. Grey and black have no hue of their own: while the
   * colour is still the one that the picker has told, it keeps the hue that the person has found.
   */
  follow: (hsv: HsvColor, argb: number): HsvColor =>
    HsvColor.toArgb(hsv) === argb ? hsv : HsvColor.fromArgb(argb),
}
