import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import styles from './turning_arrows.module.css'

/** Icon for something that is still running. */
export function TurningArrows() {
  return <ArrowsClockwiseIcon size={20} className={styles.turning} />
}
