/*
 * Provides the controls with which a picker changes single parts of an HSV colour. Each one gives
 * `ColorSurface` two ways of input: `onPoint` turns a position, as fractions of the surface, into
 * a value, and `scales` describes the same value as a labelled number range. Both end in
 * `onChanged` with just the changed parts. The thumb is placed from `hsv`, so it moves when the
 * owner passes the new colour back.
 */
import type { ComponentProps } from 'react'
import { ValueDragArea } from '#app/widgets/fields/value_drag_area.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import styles from './color_sliders.module.css'
import { HsvColor } from './hsv_color.ts'

/**
 * `onChanged` receives a partial colour, for example only `hue`; the owner has to merge it with
 * the other parts.
 */
interface Props {
  readonly hsv: HsvColor
  readonly onChanged: (part: Partial<HsvColor>) => void
}

/**
 * A position beyond an edge counts as the edge: 1.2 becomes 1, and -0.3 becomes 0.
 */
const toFraction = (value: number) => clamp(value, 0, 1)
const percent = (value: number) => `${value * 100}%`
const css = (hsv: HsvColor) => ColorExt.toCss(HsvColor.toArgb(hsv))
const opaque = (hsv: HsvColor) => css({ ...hsv, alpha: 1 })
/**
 * Ignores saturation and value, so the chosen hue stays visible even if the colour itself is grey
 * or black.
 */
const pureHue = ({ hue }: HsvColor) => css({ hue, saturation: 1, value: 1, alpha: 1 })

/**
 * The stops are 60 degrees apart, with red at both ends. Hue 120 thus lies at a third of the
 * width, where the thumb also stands.
 */
const rainbow = 'linear-gradient(90deg, #f00, #ff0, #0f0, #0ff, #00f, #f0f, #f00)'
const checkerboard = 'repeating-conic-gradient(#ccc 0 25%, #fff 0 50%) 0 0 / 8px 8px'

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
      onPoint={(x) => onChanged({ hue: toFraction(x) * 360 })}
      thumb={{ left: percent(hsv.hue / 360), top: '50%', background: pureHue(hsv) }}
    />
  )
}

export function AlphaSlider({ hsv, onChanged }: Props) {
  return (
    <ColorSurface
      className={styles.slider}
      style={{ '--track': `linear-gradient(90deg, transparent, ${opaque(hsv)}), ${checkerboard}` }}
      scales={[
        {
          label: S.alphaLabel,
          max: 255,
          value: hsv.alpha * 255,
          // The scale counts to 255, but `alpha` is a fraction: 128 becomes about 0.502.
          onChanged: (alpha) => onChanged({ alpha: alpha / 255 }),
        },
      ]}
      onPoint={(x) => onChanged({ alpha: toFraction(x) })}
      thumb={{
        left: percent(hsv.alpha),
        top: '50%',
        background: `linear-gradient(${css(hsv)} 0 0), ${checkerboard}`,
      }}
    />
  )
}

/**
 * Area on which the user picks the saturation and brightness of a colour. Saturation increases to the right, brightness
 * upwards.
 */
export function SaturationValueArea({ hsv, onChanged }: Props) {
  // Positions count downwards from the top, so the value is inverted both ways: a point at y =
  // 0.25 gives the value 0.75, which puts the thumb at 25% from the top.
  const { saturation, value } = hsv
  return (
    <ColorSurface
      className={styles.area}
      style={{ '--pure': pureHue(hsv) }}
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
      onPoint={(x, y) => onChanged({ saturation: toFraction(x), value: 1 - toFraction(y) })}
      thumb={{ left: percent(saturation), top: percent(1 - value), background: opaque(hsv) }}
    />
  )
}

/** Ring on which the user picks the hue of a colour. The ring is 20px wide, and the thumb moves along its middle. */
export function HueRing({ hsv, onChanged }: Props) {
  // Hue 0 is at the right, and 90 at the bottom because y grows downwards. `onPoint` reverses
  // this: at the top, `atan2` gives -90 degrees, and adding 360 before the modulo makes it 270.
  const angle = (hsv.hue / 180) * Math.PI
  const positionOf = (offset: number) => `calc(50% + ${offset} * (50% - 10px))`
  return (
    <ColorSurface
      className={styles.ring}
      scales={[hueScale({ hsv, onChanged })]}
      onPoint={(x, y) => onChanged({ hue: ((Math.atan2(y - 0.5, x - 0.5) / Math.PI) * 180 + 360) % 360 })}
      thumb={{
        left: positionOf(Math.cos(angle)),
        top: positionOf(Math.sin(angle)),
        background: pureHue(hsv),
      }}
    />
  )
}

interface SurfaceProps extends Omit<ComponentProps<typeof ValueDragArea>, 'children'> {
  readonly thumb: Readonly<Record<'left' | 'top' | 'background', string>>
}

/** A surface with a thumb that the user moves to pick a colour. */
function ColorSurface({ thumb, className = '', ...surface }: SurfaceProps) {
  return (
    <ValueDragArea className={`${styles.surface} ${className}`} {...surface}>
      <span className={styles.thumb} style={thumb} />
    </ValueDragArea>
  )
}
