import { Activity, type ReactNode, useState } from 'react'

interface Props {
  readonly isShown: boolean
  readonly children: ReactNode
}

/** Keeps what a tab holds, its scrolled place and half-typed text too, while another tab is shown. */
export function KeepAliveWrapperView({ isShown, children }: Props) {
  const [wasShown, setWasShown] = useState(isShown)
  if (isShown && !wasShown) setWasShown(true)
  return wasShown && <Activity mode={isShown ? 'visible' : 'hidden'}>{children}</Activity>
}
