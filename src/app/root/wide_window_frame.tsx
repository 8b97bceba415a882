import { IconContext } from '@phosphor-icons/react/dist/lib/context'
import type { ReactNode } from 'react'
import { useKeepAboveKeyboard } from './use_keep_above_keyboard.ts'
import styles from './wide_window_frame.module.css'

/** Default properties of all icons. Screen readers skip them, because the text or label beside an icon says the same. */
const iconProps = { color: 'currentColor', size: '1em', 'aria-hidden': true } as const

/** The frame around the whole app: it fills the screen of a phone, and is a narrow column in the middle of a wide window. */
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
