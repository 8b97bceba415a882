import type { ReactNode } from 'react'
import styles from './phone.module.css'
import { StatusBar } from './status_bar.tsx'
import { useKeyboardRoom } from './use_keyboard_room.ts'

/** On a phone the diary fills the screen. On a wide window it is a phone itself, in the middle of a quiet desk. */
export function Phone({ children }: { readonly children: ReactNode }) {
  const screen = useKeyboardRoom()
  return (
    <div className={styles.desk}>
      <div ref={screen} className={styles.phone}>
        {children}
        <div className={styles.bars}>
          <StatusBar />
          <div className={styles.homeBar} />
        </div>
      </div>
    </div>
  )
}
