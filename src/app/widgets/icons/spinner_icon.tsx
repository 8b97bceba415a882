import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import styles from './spinner_icon.module.css'

/** Icon for something that is still running. */
export function SpinnerIcon() {
  return <ArrowsClockwiseIcon size={20} className={styles.turning} />
}
