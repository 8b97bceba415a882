import { S } from '#common/texts/s.ts'
import styles from './diary_cell.module.css'

/** Stands in the list for an entry that can't be drawn, so that it costs itself and not the page. */
export const BrokenCard = () => <p className={styles.undrawn}>{S.entryNotShown}</p>
