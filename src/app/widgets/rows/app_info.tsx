import { S } from '#common/texts/s.ts'
import styles from './app_info.module.css'

/** The diary's name, below pictures that leave it. */
export function AppInfo({ color }: { readonly color?: string }) {
  return (
    <p className={styles.info} style={{ color }}>
      {S.appName}
    </p>
  )
}
