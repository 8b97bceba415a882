import type { ReactNode } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import styles from './option_container.module.css'

interface Props {
  /** What is to be chosen, for a screen reader. */
  readonly label: string
  readonly children: ReactNode
}

/** A sheet's list of options. */
export function OptionContainer({ label, children }: Props) {
  const { titleId } = useLayer()
  return (
    <section id={titleId} aria-label={label} className={styles.options}>
      {children}
      <AppSafeBottomSpace />
    </section>
  )
}
