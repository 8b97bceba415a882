import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import styles from './app_bar_text_button.module.css'

interface Props {
  readonly text: string
  readonly isMain?: boolean
  readonly isDisabled?: boolean
  readonly onTap: () => void
}

export function AppBarTextButton({ text, isMain = false, isDisabled = false, onTap }: Props) {
  return (
    <button
      type="button"
      className={styles.button}
      data-main={isMain}
      disabled={isDisabled}
      onClick={onTap}
      {...ignoresDoubleTap}
    >
      {text}
    </button>
  )
}
