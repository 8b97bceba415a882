import { colorName } from '#app/widgets/colour/color_name.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import styles from './colour_sample.module.css'

/** Small circle that shows a colour. */
export function ThemeColorView({ color }: { readonly color: number }) {
  return (
    <span
      role="img"
      aria-label={colorName(color)}
      className={styles.sample}
      style={{ background: ColorExt.toCss(color) }}
    />
  )
}
