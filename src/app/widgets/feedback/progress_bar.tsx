import styles from './progress_bar.module.css'

interface Props {
  /** What is in progress. Text for screen readers. */
  readonly label: string
  /** From 0 to 1. */
  readonly share: number
}

export function ProgressBar({ label, share }: Props) {
  const percent = Math.round(share * 100)
  return (
    <div className={styles.track} role="progressbar" aria-label={label} aria-valuenow={percent}>
      <div className={styles.done} style={{ width: `${percent}%` }} />
    </div>
  )
}
