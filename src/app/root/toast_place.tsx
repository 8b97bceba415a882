import { toast } from '#app/layers/toast_helper.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppToast } from '#app/widgets/signs/app_toast.tsx'
import styles from './toast_place.module.css'

/** Always there, so that a screen reader hears the text that comes into it. */
export function ToastPlace() {
  const { text, visible } = useSignal(toast)
  return (
    <div className={`${styles.place} ${visible ? styles.visible : ''}`} role="status">
      {text !== '' && <AppToast msg={text} />}
    </div>
  )
}
