import { S } from '#common/texts/s.ts'
import styles from './custom_error.module.css'

/** Stands in place of a view that could not be drawn. */
export function CustomError({ error }: { readonly error: Error }) {
  return <div className={styles.page}>{S.errorDetectedAndScreenshot(String(error), error.stack ?? '')}</div>
}
