import { S } from '#common/texts/s.ts'
import styles from './custom_error.module.css'

/** Error message that is shown instead of a page or dialog that couldn't be rendered. */
export function CustomError({ error }: { readonly error: Error }) {
  return <div className={styles.page}>{S.errorDetectedAndScreenshot(String(error), error.stack ?? '')}</div>
}
