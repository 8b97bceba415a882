/**
 * Functions for colours as 32-bit ARGB numbers, the form in which entries and themes store them. CSS expects the alpha last
 * instead of first.
 */
export const ColorExt = {
  toHexString: (argb: number): string => `#${(argb >>> 0).toString(16).padStart(8, '0')}`,

  toCss(argb: number): string {
    const hex = ColorExt.toHexString(argb)
    return `#${hex.slice(3)}${hex.slice(1, 3)}`
  },

  withOpacity: (argb: number, opacity: number): number =>
    ((argb & 0xffffff) | (Math.round(opacity * 255) << 24)) >>> 0,

  /** Returns a mixture of two colours. `share` is the part of the second colour, from 0 to 1. */
  lerp: (from: number, to: number, share: number): number =>
    [24, 16, 8, 0].reduce((mixed, shift) => {
      const [a, b] = [(from >>> shift) & 0xff, (to >>> shift) & 0xff]
      // A colour component halfway between two whole numbers is rounded up, even if a rounding error has made it slightly
      // smaller.
      const channel = Math.round(a * (1 - share) + b * share + 1e-6)
      return (mixed | (channel << shift)) >>> 0
    }, 0),

  withSL: (argb: number, lightness: number, saturation: number): number =>
    withHsl(argb, { saturation, lightness }),

  withLightness: (argb: number, lightness: number): number => withHsl(argb, { lightness }),

  withSaturation: (argb: number, saturation = 0.85): number => withHsl(argb, { saturation }),

  /** Returns the same colour with its hue moved back by 35 degrees on the colour wheel. */
  toNearColor(argb: number): number {
    const { hue } = toHsl(argb)
    return withHsl(argb, { hue: hue > 35 ? hue - 35 : hue + 325 })
  },
}

interface Hsl {
  /** Hue of the colour: its position on the colour wheel in degrees. */
  readonly hue: number
  readonly saturation: number
  readonly lightness: number
}

function channels(argb: number): [red: number, green: number, blue: number] {
  return [(argb >>> 16) & 0xff, (argb >>> 8) & 0xff, argb & 0xff]
}

export function toHsl(argb: number): Hsl {
  const [red, green, blue] = channels(argb).map((channel) => channel / 255) as [number, number, number]
  const max = Math.max(red, green, blue)
  const chroma = max - Math.min(red, green, blue)
  const lightness = max - chroma / 2
  if (chroma === 0) return { hue: 0, saturation: 0, lightness }

  let hueSector: number
  if (max === red) hueSector = ((green - blue) / chroma + 6) % 6
  else if (max === green) hueSector = (blue - red) / chroma + 2
  else hueSector = (red - green) / chroma + 4
  return { hue: hueSector * 60, saturation: chroma / (1 - Math.abs(2 * lightness - 1)), lightness }
}

/** Changes hue, saturation or lightness of a colour. What isn't given stays the same, and so does the alpha. */
export function withHsl(argb: number, change: Partial<Hsl>): number {
  const { hue, saturation, lightness } = { ...toHsl(argb), ...change }
  const amplitude = saturation * Math.min(lightness, 1 - lightness)
  const channel = (offset: number) => {
    const k = (offset + hue / 30) % 12
    return Math.round(255 * (lightness - amplitude * Math.max(-1, Math.min(k - 3, 9 - k, 1))))
  }
  return ((argb & 0xff000000) | (channel(0) << 16) | (channel(8) << 8) | channel(4)) >>> 0
}
