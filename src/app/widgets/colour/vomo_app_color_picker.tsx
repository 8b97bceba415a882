/*
 * Shows a colour with its hex field and sliders for hue and opacity. The parent owns the colour,
 * and `useHsv` holds the HSV form that both sliders change.
 */
import { ColorExt } from '#common/colour/color_ext.ts'
import { AlphaSlider, HueSlider } from './color_sliders.tsx'
import { VomoColorPickerInput } from './hex_field.tsx'
import { type ColorPickerProps, useHsv } from './use_hsv.ts'
import styles from './vomo_app_color_picker.module.css'

/** A picker whose sliders change only hue and opacity. Saturation and value stay as they are. */
export function VomoAppColorPicker(props: ColorPickerProps) {
  const { color, onColorChanged } = props
  // `change` merges one part into `hsv`, so moving the hue leaves saturation, value and opacity
  // untouched.
  const [hsv, change] = useHsv(props)
  return (
    <div className={styles.picker}>
      <div className={styles.color}>
        <span className={styles.indicator} style={{ background: ColorExt.toCss(color) }} />
        <VomoColorPickerInput color={color} onChanged={onColorChanged} />
      </div>
      <HueSlider hsv={hsv} onChanged={change} />
      <AlphaSlider hsv={hsv} onChanged={change} />
    </div>
  )
}
