import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diariesTypeProvider } from '#app/state/entries/list_providers.ts'
import { appHomeBgProvider, HomeBgEx } from '#app/theme/home_bg.ts'
import styles from './axis_label.module.css'

/** What stands beside a node of the axis, on no card: over the home page's picture it brings paper of its own. */
export function AxisLabel({ children }: { readonly children: ReactNode }) {
  // The five years and the samples of a theme lie there, too.
  const isOfHome = useWatch(diariesTypeProvider, (type) => type === 'home' || type === 'other')
  const hasPicture = useWatch(appHomeBgProvider, HomeBgEx.hasBg)
  return isOfHome && hasPicture ? <span className={styles.paper}>{children}</span> : children
}
