import { connectionState } from '#app/bridge/connection.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { NoAccessCover, OpenInOtherTabCover } from './connection_notice.tsx'
import { WideWindowFrame } from './wide_window_frame.tsx'

/**
 * Shown until the page has received its settings from the core. It is empty, unless another tab has the diary or this browser
 * has no access.
 */
export function OtherTabOrNoAccessCover() {
  const state = useSignal(connectionState)
  if (state !== 'taken' && state !== 'noAccess') return null
  return <WideWindowFrame>{state === 'taken' ? <OpenInOtherTabCover /> : <NoAccessCover />}</WideWindowFrame>
}
