import { ignoresDoubleTap } from '#app/layers/taps.ts'
import styles from './app_button.module.css'

interface Props {
  readonly text: string
  readonly onTap: () => void
  readonly look?: 'primary' | 'secondary' | 'danger' | 'link'
  /** A small one is as wide as its text, the others take the room that they get. */
  readonly size?: 'small' | 'regular' | 'large'
  readonly isIdle?: boolean
}

export function AppButton({ text, onTap, look = 'primary', size = 'regular', isIdle = false }: Props) {
  const classes = [styles.button, styles[look], size !== 'regular' && styles[size]]
  return (
    <button
      type="button"
      className={classes.filter(Boolean).join(' ')}
      disabled={isIdle}
      // The others may lead on in steps, as from day to day.
      {...(look === 'primary' && ignoresDoubleTap)}
      onClick={() => onTap()}
    >
      {text}
    </button>
  )
}
