/*
 * Arranges the ring, the area, the opacity slider and two hex fields around one colour owned by
 * the parent. The ring, area and slider share one HSV state, so a change to one part keeps the
 * others, even a hue that grey can't express.
 */
import { ColorExt } from '#common/colour/color_ext.ts'
import { AlphaSlider, HueRing, SaturationValueArea } from './color_sliders.tsx'
import { VomoColorPickerAlphaInput, VomoColorPickerInput } from './hex_field.tsx'
import styles from './hue_ring_picker.module.css'
import { type ColorPickerProps, useHsv } from './use_hsv.ts'

/** A colour picker: a ring for the hue around an area for saturation and brightness. */
export function HueRingPicker(props: ColorPickerProps) {
  const { color, onColorChanged } = props
  // The hex fields bypass `change` and report ARGB colours themselves. When such a colour comes
  // back as `color`, `useHsv` calculates the state anew from it.
  const [hsv, change] = useHsv(props)
  return (
    <div className={styles.picker}>
      <div className={styles.controls}>
        <div className={styles.dial}>
          <div className={styles.ring}>
            <HueRing hsv={hsv} onChanged={change} />
          </div>
          <div className={styles.area}>
            <SaturationValueArea hsv={hsv} onChanged={change} />
          </div>
        </div>
        <div className={styles.inputs}>
          <span className={styles.preview} style={{ background: ColorExt.toCss(color) }} />
          <div className={styles.alphaInput}>
            <VomoColorPickerAlphaInput color={color} onChanged={onColorChanged} />
          </div>
          <VomoColorPickerInput color={color} onChanged={onColorChanged} />
        </div>
      </div>
      <div className={styles.alpha}>
        <AlphaSlider hsv={hsv} onChanged={change} />
      </div>
    </div>
  )
}
