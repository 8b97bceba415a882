import { ColorExt } from '#common/colour/color_ext.ts'
import { AlphaSlider, HueRing, SaturationValueArea } from './color_surfaces.tsx'
import { VomoColorPickerAlphaInput, VomoColorPickerInput } from './hex_field.tsx'
import styles from './hue_ring_picker.module.css'
import { type ColorPickerProps, useHsv } from './use_hsv.ts'

/** For who looks for any colour at all. */
export function HueRingPicker(props: ColorPickerProps) {
  const { color, onColorChanged } = props
  const [hsv, change] = useHsv(props)
  return (
    <div className={styles.picker}>
      <div className={styles.find}>
        <div className={styles.dial}>
          <div className={styles.ring}>
            <HueRing hsv={hsv} onChanged={change} />
          </div>
          <div className={styles.area}>
            <SaturationValueArea hsv={hsv} onChanged={change} />
          </div>
        </div>
        <div className={styles.inputs}>
          <span className={styles.shown} style={{ background: ColorExt.toCss(color) }} />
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
