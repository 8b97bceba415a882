import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import styles from './turning_arrows.module.css'

/** A sync is under way. */
export function TurningArrows({ size = 20 }: { readonly size?: number }) {
  return <ArrowsClockwiseIcon size={size} className={styles.turning} />
}
