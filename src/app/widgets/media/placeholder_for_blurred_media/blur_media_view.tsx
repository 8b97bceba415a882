import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import styles from './blur_media_view.module.css'

/** Shown instead of a photo or file whose entry the user has blurred. */
export function BlurMediaView({ radius = 6 }: { readonly radius?: number }) {
  return (
    <span className={styles.placeholder} style={{ borderRadius: radius }}>
      <CalvorinView size={48} />
    </span>
  )
}
