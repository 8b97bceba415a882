import type { SyntheticEvent } from 'react'

/** What lies on a card and takes taps for itself, as a comment does. */
export const ownTaps = { 'data-own-taps': true } as const

/** Whatever a finger does with these means them alone. */
const others = 'a, input, [data-own-taps]'

/**
 * A box, a link or a comment on the card keeps what is meant for it. A button keeps its taps: a photo has no use for a
 * long press, which means the card there, too.
 */
export function unlessHandledInside<Handlers extends object>(handlers: Handlers): Partial<Handlers> {
  const entries = Object.entries(handlers) as [string, (event: SyntheticEvent) => void][]
  return Object.fromEntries(
    entries.map(([name, handle]) => [
      name,
      (event: SyntheticEvent) => {
        const control = (event.target as Element).closest(name === 'onClick' ? `${others}, button` : others)
        if (control === null || control === event.currentTarget) handle(event)
      },
    ]),
  ) as Partial<Handlers>
}
