/*
 * Draws the sliders, the area and the ring on which a colour's hue, opacity, saturation and
 * brightness are set. A touch arrives in `onPoint` as fractions of the surface, while `scales`
 * offers the same parts as labelled numbers. Either way `onChanged` gets only what changed, and
 * the thumb follows when the owner renders again with the new `hsv`.
 */
import { ColorExt } from '#common/colour/color_ext.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import { ColorSurface } from './color_surface.tsx'
import styles from './color_surfaces.module.css'
import { HsvColor } from './hsv_color.ts'

interface Props {
  readonly hsv: HsvColor
  readonly onChanged: (part: Partial<HsvColor>) => void
}

/**
 * Keeps the result in range when a point lies outside the surface: 1.5 counts as 1.
 */
const share = (value: number) => clamp(value, 0, 1)
const percent = (value: number) => `${value * 100}%`
const css = (hsv: HsvColor) => ColorExt.toCss(HsvColor.toArgb(hsv))
/**
 * Drops the opacity, so the end of the opacity track and the thumb of the area show the full
 * colour.
 */
const opaque = (hsv: HsvColor) => css({ ...hsv, alpha: 1 })
const pure = ({ hue }: HsvColor) => css({ hue, saturation: 1, value: 1, alpha: 1 })

const rainbow = 'linear-gradient(90deg, #f00, #ff0, #0f0, #0ff, #00f, #f0f, #f00)'
const chequers = 'repeating-conic-gradient(#ccc 0 25%, #fff 0 50%) 0 0 / 8px 8px'

/**
 * Shared by the slider and the ring, so both offer the hue as the same range in degrees.
 */
const hueScale = ({ hsv, onChanged }: Props) => ({
  label: S.hue,
  max: 360,
  value: hsv.hue,
  onChanged: (hue: number) => onChanged({ hue }),
})

export function HueSlider({ hsv, onChanged }: Props) {
  return (
    <ColorSurface
      className={styles.slider}
      style={{ '--track': rainbow }}
      scales={[hueScale({ hsv, onChanged })]}
      onPoint={(x) => onChanged({ hue: share(x) * 360 })}
      thumb={{ left: percent(hsv.hue / 360), top: '50%', background: pure(hsv) }}
    />
  )
}

export function AlphaSlider({ hsv, onChanged }: Props) {
  return (
    <ColorSurface
      className={styles.slider}
      style={{ '--track': `linear-gradient(90deg, transparent, ${opaque(hsv)}), ${chequers}` }}
      scales={[
        {
          label: S.alphaLabel,
          max: 255,
          value: hsv.alpha * 255,
          // Converts from the scale's 0 to 255 back to the fraction in `hsv`: 51 becomes 0.2.
          onChanged: (alpha) => onChanged({ alpha: alpha / 255 }),
        },
      ]}
      onPoint={(x) => onChanged({ alpha: share(x) })}
      thumb={{
        left: percent(hsv.alpha),
        top: '50%',
        background: `linear-gradient(${css(hsv)} 0 0), ${chequers}`,
      }}
    />
  )
}

/** Strength to the right, brightness upwards. */
export function SaturationValueArea({ hsv, onChanged }: Props) {
  // The top edge is full brightness, so y is inverted: a point at y = 0.1 gives 0.9, and the
  // thumb's `top` becomes 10% again.
  const { saturation, value } = hsv
  return (
    <ColorSurface
      className={styles.area}
      style={{ '--pure': pure(hsv) }}
      scales={[
        {
          label: S.saturation,
          max: 100,
          value: saturation * 100,
          onChanged: (hundredths) => onChanged({ saturation: hundredths / 100 }),
        },
        {
          label: S.colorValue,
          max: 100,
          value: value * 100,
          onChanged: (hundredths) => onChanged({ value: hundredths / 100 }),
        },
      ]}
      onPoint={(x, y) => onChanged({ saturation: share(x), value: 1 - share(y) })}
      thumb={{ left: percent(saturation), top: percent(1 - value), background: opaque(hsv) }}
    />
  )
}

/** The thumb runs in the middle of the ring, which is 20 wide. */
export function HueRing({ hsv, onChanged }: Props) {
  // Converts degrees to radians for the thumb: hue 180 gives cosine -1, the left side. A point
  // there gives 180 again through `atan2`. Negative angles from the upper half are shifted by 360,
  // so -45 becomes 315.
  const angle = (hsv.hue / 180) * Math.PI
  // An offset of 1 or -1 ends 10px inside the edge, half the ring's width.
  const place = (offset: number) => `calc(50% + ${offset} * (50% - 10px))`
  return (
    <ColorSurface
      className={styles.ring}
      scales={[hueScale({ hsv, onChanged })]}
      onPoint={(x, y) => onChanged({ hue: ((Math.atan2(y - 0.5, x - 0.5) / Math.PI) * 180 + 360) % 360 })}
      thumb={{ left: place(Math.cos(angle)), top: place(Math.sin(angle)), background: pure(hsv) }}
    />
  )
}
