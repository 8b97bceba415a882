import styles from './divider_view.module.css'

const maxRepetitions = 60

/**
 * Draws a divider. "---" is a line, as is the "hr" of imported texts, and "-" a dashed line. Another text of up to 5 characters
 * is repeated over the whole width, and a longer one is a centred caption.
 */
export function DividerView({ value }: { readonly value: string }) {
  if (value === '---' || value === 'hr') return <span className={`${styles.divider} ${styles.line}`} />
  if (value === '-') return <span className={`${styles.divider} ${styles.dashes}`} />
  if (value.length > 5) return <span className={`${styles.divider} ${styles.caption}`}>{value}</span>
  return (
    <span className={`${styles.divider} ${styles.pattern}`}>
      {Array.from({ length: maxRepetitions }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: all repetitions are the same
        <span key={index}>{value}</span>
      ))}
    </span>
  )
}
