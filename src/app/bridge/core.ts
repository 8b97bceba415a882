import { type CallTransport, type Remote, remote } from '#common/calls/remote.ts'
import type { Api, CoreEvents } from '#core/api.ts'

let carrier: CallTransport = () => Promise.reject(new Error('The page has no core yet'))

/** Chooses what carries the calls: the line to the running core, or in tests a core in the same process. */
export function setCallTransport(next: CallTransport): void {
  carrier = next
}

/** The core's services, each answering with a promise. */
export const core: Remote<Api> = remote<Api>((name, args) => carrier(name, args))

type Listener<Name extends keyof CoreEvents> = (value: CoreEvents[Name]) => void
const listeners = new Map<string, Set<(value: never) => void>>()

/** Calls back whenever the core says so; answers the function that ends it. */
export function onCoreEvent<Name extends keyof CoreEvents>(
  event: Name,
  listener: Listener<Name>,
): () => void {
  const known = listeners.get(event) ?? new Set()
  listeners.set(event, known.add(listener))
  return () => known.delete(listener)
}

export function emitCoreEvent(event: string, value: unknown): void {
  for (const listener of listeners.get(event) ?? []) listener(value as never)
}
