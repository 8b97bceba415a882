import type { ReactNode } from 'react'

interface Props {
  readonly height?: number
  readonly children?: ReactNode
}

/**
 * Empty space at the end of a list or sheet. It includes the lower edge of the phone's screen that must stay free (safe area).
 */
export function AppSafeBottomSpace({ height = 24, children }: Props) {
  return <div style={{ paddingBottom: 'var(--safe-bottom)' }}>{children ?? <div style={{ height }} />}</div>
}
