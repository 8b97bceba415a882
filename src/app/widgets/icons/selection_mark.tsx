import { CheckIcon } from '@phosphor-icons/react/Check'
import styles from './selection_mark.module.css'

interface Props {
  readonly isChosen: boolean
  /** Position of the item among the selected ones, from 1. Undefined if the order doesn't matter. */
  readonly place?: number
}

/** The check mark in the corner of an item that can be selected. The item itself must have the `checkbox` role. */
export function SelectionMark({ isChosen, place }: Props) {
  return (
    <span className={styles.disc} data-chosen={isChosen}>
      {isChosen && (place ?? <CheckIcon size={14} weight="bold" />)}
    </span>
  )
}
