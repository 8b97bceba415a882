import type { ReactNode } from 'react'
import styles from './desk.module.css'
import { useKeyboardRoom } from './use_keyboard_room.ts'

/** On a phone the diary fills the screen. On a wide window it is a sheet on a quiet desk. */
export function Desk({ children }: { readonly children: ReactNode }) {
  const screen = useKeyboardRoom()
  return (
    <div className={styles.desk}>
      <div ref={screen} className={styles.screen}>
        <div className={styles.sheet} />
        {children}
      </div>
    </div>
  )
}
