/*
 * Renders the message of a toast as a single paragraph.
 */
import styles from './app_toast.module.css'

export function AppToast({ msg }: { readonly msg: string }) {
  return <p className={styles.toast}>{msg}</p>
}
