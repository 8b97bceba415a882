import type { ReactNode } from 'react'

interface Props {
  readonly height?: number
  readonly children?: ReactNode
}

/** Ends a list or a sheet clear of the phone's own lower edge. */
export function AppSafeBottomSpace({ height = 24, children }: Props) {
  return <div style={{ paddingBottom: 'var(--safe-bottom)' }}>{children ?? <div style={{ height }} />}</div>
}
