import type { ReactNode } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import styles from './picker_panel.module.css'

interface Props {
  /** What is asked for, for a screen reader. */
  readonly label: string
  readonly children: ReactNode
}

/** Wheels, and the buttons that go with them. */
export function PickerPanel({ label, children }: Props) {
  return (
    <div className={styles.panel}>
      <ScreenReaderTitle text={label} />
      {children}
    </div>
  )
}
