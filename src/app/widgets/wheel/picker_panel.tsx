import type { ReactNode } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import styles from './picker_panel.module.css'

interface Props {
  /** What is asked for, for a screen reader. */
  readonly label: string
  readonly children: ReactNode
}

/** Wheels, and the buttons that go with them. */
export function PickerPanel({ label, children }: Props) {
  const { titleId } = useLayer()
  return (
    <section id={titleId} aria-label={label} className={styles.panel}>
      {children}
    </section>
  )
}
