import { type CallTransport, createRemote, type Remote } from '#common/calls/remote.ts'
import type { Api, CoreEvents } from '#core/api.ts'

let transport: CallTransport = () => Promise.reject(new Error('The page isn’t connected to the core yet'))

/** Sets how calls reach the core: over the WebSocket, or in tests directly in the same process. */
export function setCallTransport(next: CallTransport): void {
  transport = next
}

/** The services of the core. Each method returns a promise. */
export const core: Remote<Api> = createRemote<Api>((name, args) => transport(name, args))

type Listener<Name extends keyof CoreEvents> = (value: CoreEvents[Name]) => void
const listeners = new Map<string, Set<(value: never) => void>>()

/** Calls `listener` for each event of this name. Returns a function that removes the listener. */
export function onCoreEvent<Name extends keyof CoreEvents>(
  event: Name,
  listener: Listener<Name>,
): () => void {
  const existing = listeners.get(event) ?? new Set()
  listeners.set(event, existing.add(listener))
  return () => existing.delete(listener)
}

export function emitCoreEvent(event: string, value: unknown): void {
  for (const listener of listeners.get(event) ?? []) listener(value as never)
}
