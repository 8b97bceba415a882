import { S } from '#common/texts/s.ts'
import styles from './app_name_line.module.css'

/** The app's name, which appears below pictures that the user shares. */
export function AppInfo({ color }: { readonly color?: string }) {
  return (
    <p className={styles.info} style={{ color }}>
      {S.appName}
    </p>
  )
}
