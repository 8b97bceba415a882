import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCardTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'
import styles from './veil.module.css'

/** Lies over all that a blurred entry tells on its card and around it, except where somebody looks back on purpose. */
export function Veil({ children }: { readonly children: ReactNode }) {
  const isReview = useWatch(diaryCardTypeProvider, (type) => type === 'randomReview')
  const isBlurred = useWatch(diaryCellProvider, (diary) => diary.blur)
  if (!isBlurred || isReview) return children
  return (
    <div inert data-private className={styles.veiled}>
      {children}
    </div>
  )
}
