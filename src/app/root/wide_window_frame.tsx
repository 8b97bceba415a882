import { IconContext } from '@phosphor-icons/react/dist/lib/context'
import type { ReactNode } from 'react'
import { useKeepAboveKeyboard } from './use_keep_above_keyboard.ts'
import styles from './wide_window_frame.module.css'

/** Screen readers skip icons, because the text or label beside them says the same. */
const iconProps = { color: 'currentColor', size: '1em', 'aria-hidden': true } as const

/** Fills the screen of a phone. In a wide window the app is a narrower sheet in the middle. */
export function WideWindowFrame({ children }: { readonly children: ReactNode }) {
  const screen = useKeepAboveKeyboard()
  return (
    <div className={styles.desk}>
      <div ref={screen} className={styles.screen}>
        <div className={styles.sheet} />
        <IconContext.Provider value={iconProps}>{children}</IconContext.Provider>
      </div>
    </div>
  )
}
