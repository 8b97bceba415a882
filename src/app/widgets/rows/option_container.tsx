import type { ReactNode } from 'react'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import styles from './option_container.module.css'

/** A sheet's list of options. */
export function OptionContainer({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.options}>
      {children}
      <AppSafeBottomSpace />
    </div>
  )
}
