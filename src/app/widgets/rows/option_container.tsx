import type { ReactNode } from 'react'
import { LayerName } from '#app/layers/layer_name.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import styles from './option_container.module.css'

interface Props {
  /** What is to be chosen, for a screen reader. */
  readonly label: string
  readonly children: ReactNode
}

/** A sheet's list of options. */
export function OptionContainer({ label, children }: Props) {
  return (
    <div className={styles.options}>
      <LayerName text={label} />
      {children}
      <AppSafeBottomSpace />
    </div>
  )
}
