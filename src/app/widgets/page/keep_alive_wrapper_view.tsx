import { Activity, type ReactNode, useState } from 'react'

interface Props {
  readonly isShown: boolean
  readonly children: ReactNode
}

/** Keeps the state of a tab's page, such as its scroll position and typed text, while another tab is shown. */
export function KeepAliveWrapperView({ isShown, children }: Props) {
  const [wasShown, setWasShown] = useState(isShown)
  if (isShown && !wasShown) setWasShown(true)
  return wasShown && <Activity mode={isShown ? 'visible' : 'hidden'}>{children}</Activity>
}
