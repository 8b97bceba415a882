import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import styles from './app_button.module.css'

interface Props {
  readonly text: string
  readonly onTap: () => void
  readonly look?: 'primary' | 'secondary' | 'danger' | 'link'
  /** A small button is as wide as its text. The other sizes fill the available width. */
  readonly size?: 'small' | 'regular' | 'large'
  readonly isDisabled?: boolean
}

export function AppButton({ text, onTap, look = 'primary', size = 'regular', isDisabled = false }: Props) {
  const classNames = [styles.button, styles[look], size !== 'regular' && styles[size]]
  return (
    <button
      type="button"
      className={classNames.filter(Boolean).join(' ')}
      disabled={isDisabled}
      // Only the primary button ignores the second tap of a double tap. Other buttons may be tapped several times quickly, for
      // example to go from day to day.
      {...(look === 'primary' && ignoresDoubleTap)}
      onClick={() => onTap()}
    >
      {text}
    </button>
  )
}
