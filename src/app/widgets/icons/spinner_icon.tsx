import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import styles from './spinner_icon.module.css'

/** Turning icon for a task that is still running. */
export function SpinnerIcon() {
  return <ArrowsClockwiseIcon size={20} className={styles.turning} />
}
