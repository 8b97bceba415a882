import styles from './progress_bar.module.css'

interface Props {
  /** Says for screen readers what is in progress. The text isn't visible. */
  readonly label: string
  /** Part of the work that is done, from 0 to 1. */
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
