import { connectionState } from '#app/bridge/connection.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { LockedCover, TakenCover } from './connection_notice.tsx'
import { Desk } from './desk.tsx'

/** What stands here before the page knows its settings: nothing, unless they are not coming. */
export function Entrance() {
  const state = useSignal(connectionState)
  if (state !== 'taken' && state !== 'locked') return null
  return <Desk>{state === 'taken' ? <TakenCover /> : <LockedCover />}</Desk>
}
