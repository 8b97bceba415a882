import type { ReactNode } from 'react'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './icon_button.module.css'

interface Props {
  /** Name of the icon button for screen readers. */
  readonly label: string
  readonly onTap: () => void
  readonly onLongPress?: () => void
  /** Whether both taps of a double tap count, as on a button that goes from folder to folder. */
  readonly isStep?: boolean
  readonly children: ReactNode
}

/** An icon button. The area that reacts to a touch is larger than the icon. */
export function IconButton({ label, onTap, onLongPress, isStep = false, children }: Props) {
  const taps = useTaps({ onTap, onLongPress })
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={label}
      {...taps}
      {...(!isStep && ignoresDoubleTap)}
    >
      {children}
    </button>
  )
}
