import { CheckIcon } from '@phosphor-icons/react/Check'
import styles from './chosen_sign.module.css'

/** In the corner of what can be chosen among others; the thing itself says that it is a checkbox. */
export function ChosenSign({ isChosen }: { readonly isChosen: boolean }) {
  return (
    <span className={styles.disc} data-chosen={isChosen}>
      {isChosen && <CheckIcon size={14} weight="bold" />}
    </span>
  )
}
