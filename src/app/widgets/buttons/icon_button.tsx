import type { ReactNode } from 'react'
import { ignoresDoubleTap } from '#app/layers/taps.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './icon_button.module.css'

interface Props {
  /** What a screen reader says in place of the icon. */
  readonly label: string
  readonly onTap: () => void
  readonly onLongPress?: () => void
  /** Leads on in steps, as from folder to folder: each of two quick taps counts. */
  readonly isStep?: boolean
  readonly children: ReactNode
}

/** An icon with room for a finger around it. */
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
