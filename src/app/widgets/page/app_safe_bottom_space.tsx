import type { ReactNode } from 'react'

interface Props {
  readonly height?: number
  readonly children?: ReactNode
}

/** Space at the end of a list or sheet. It includes the phone's safe area. */
export function AppSafeBottomSpace({ height = 24, children }: Props) {
  return <div style={{ paddingBottom: 'var(--safe-bottom)' }}>{children ?? <div style={{ height }} />}</div>
}
