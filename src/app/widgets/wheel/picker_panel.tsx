import type { ReactNode } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import styles from './picker_panel.module.css'

interface Props {
  /** Says for screen readers what the user chooses in the picker. */
  readonly label: string
  readonly children: ReactNode
}

/** The layout of a picker for a date, time or number: its wheels and buttons. */
export function PickerPanel({ label, children }: Props) {
  return (
    <div className={styles.panel}>
      <ScreenReaderTitle text={label} />
      {children}
    </div>
  )
}
