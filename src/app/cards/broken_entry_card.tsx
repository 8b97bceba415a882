import { S } from '#common/texts/s.ts'
import styles from './diary_card_cell.module.css'

/** Card that replaces an entry which can't be rendered, so that the rest of the page still works. */
export const BrokenEntryCard = () => <p className={styles.broken}>{S.entryNotShown}</p>
