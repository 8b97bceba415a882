import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import styles from './turning_arrows.module.css'

/** A sync is under way. */
export function TurningArrows() {
  return <ArrowsClockwiseIcon size={20} className={styles.turning} />
}
