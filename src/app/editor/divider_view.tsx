import styles from './divider_view.module.css'

const mostRepetitions = 60

/** "---" is a line, as is the "hr" of an imported text; "-" a dashed one, a short text a pattern along the whole width, and a long one a caption. */
export function DividerView({ value }: { readonly value: string }) {
  if (value === '---' || value === 'hr') return <span className={`${styles.divider} ${styles.line}`} />
  if (value === '-') return <span className={`${styles.divider} ${styles.dashes}`} />
  if (value.length > 5) return <span className={`${styles.divider} ${styles.caption}`}>{value}</span>
  return (
    <span className={`${styles.divider} ${styles.pattern}`}>
      {Array.from({ length: mostRepetitions }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
        <span key={index}>{value}</span>
      ))}
    </span>
  )
}
