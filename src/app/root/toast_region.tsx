import { toast } from '#app/layers/toast_helper.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppToast } from '#app/widgets/feedback/app_toast.tsx'
import styles from './toast_region.module.css'

/**
 * The element for toast messages. It is always mounted, because a screen reader only reads out changes of an element that
 * exists already.
 */
export function ToastRegion() {
  const { text, visible } = useSignal(toast)
  return (
    <div className={`${styles.place} ${visible ? styles.visible : ''}`} role="status">
      {text !== '' && <AppToast msg={text} />}
    </div>
  )
}
