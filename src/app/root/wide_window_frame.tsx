import { IconContext } from '@phosphor-icons/react/dist/lib/context'
import type { ReactNode } from 'react'
import { useKeyboardRoom } from './use_keyboard_room.ts'
import styles from './wide_window_frame.module.css'

/** A screen reader passes over icons: the words or the name beside one say the same. */
const iconsForTheEye = { color: 'currentColor', size: '1em', 'aria-hidden': true } as const

/** On a phone the diary fills the screen. On a wide window it is a sheet on a quiet desk. */
export function WideWindowFrame({ children }: { readonly children: ReactNode }) {
  const screen = useKeyboardRoom()
  return (
    <div className={styles.desk}>
      <div ref={screen} className={styles.screen}>
        <div className={styles.sheet} />
        <IconContext.Provider value={iconsForTheEye}>{children}</IconContext.Provider>
      </div>
    </div>
  )
}
