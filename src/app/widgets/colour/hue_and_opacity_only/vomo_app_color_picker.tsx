/*
 * Combines a preview, a hex field and two sliders for one colour that the parent owns. The sliders
 * change the HSV state of `useHsv`, which reports the result as ARGB.
 */
import { AlphaSlider, HueSlider } from '#app/widgets/colour/color_sliders.tsx'
import { VomoColorPickerInput } from '#app/widgets/colour/hex_field.tsx'
import { type ColorPickerProps, useHsv } from '#app/widgets/colour/use_hsv.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import styles from './vomo_app_color_picker.module.css'

/** A colour picker with sliders for hue and opacity. Saturation and brightness stay as they are. */
export function VomoAppColorPicker(props: ColorPickerProps) {
  const { color, onColorChanged } = props
  // The hex field calls `onColorChanged` directly; `useHsv` then derives its state from the new
  // `color`.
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
