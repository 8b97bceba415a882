import { CheckIcon } from '@phosphor-icons/react/Check'
import styles from './selection_mark.module.css'

interface Props {
  readonly isChosen: boolean
  /** Where the order of the choice counts, from 1 on. */
  readonly place?: number
}

/** In the corner of what can be chosen among others; the thing itself says that it is a checkbox. */
export function SelectionMark({ isChosen, place }: Props) {
  return (
    <span className={styles.disc} data-chosen={isChosen}>
      {isChosen && (place ?? <CheckIcon size={14} weight="bold" />)}
    </span>
  )
}
