import type { SyntheticEvent } from 'react'

/** What lies on a card and takes taps for itself, as a comment does. */
export const ownTaps = { 'data-own-taps': true } as const

const controls = 'a, button, input, [data-own-taps]'

/** A box, a link, a button or a comment on the card keeps what is meant for it. */
export function unlessForAnother<Handlers extends object>(handlers: Handlers): Partial<Handlers> {
  const entries = Object.entries(handlers) as [string, (event: SyntheticEvent) => void][]
  return Object.fromEntries(
    entries.map(([name, handle]) => [
      name,
      (event: SyntheticEvent) => {
        const control = (event.target as Element).closest(controls)
        if (control === null || control === event.currentTarget) handle(event)
      },
    ]),
  ) as Partial<Handlers>
}
