import type { SyntheticEvent } from 'react'

/** Attribute for an element that handles taps itself, such as a comment. The card around it then ignores these taps. */
export const handlesOwnTaps = { 'data-own-taps': true } as const

/** CSS selector of the elements on a card that handle all gestures themselves. */
const elementsWithOwnGestures = 'a, input, [data-own-taps]'

/**
 * Returns the handlers of a card in a form that ignores gestures on a checkbox, link or comment inside the card. On buttons
 * they only ignore clicks: a long press on a photo is meant for the card.
 */
export function ignoreInnerTaps<Handlers extends object>(handlers: Handlers): Partial<Handlers> {
  const entries = Object.entries(handlers) as [string, (event: SyntheticEvent) => void][]
  return Object.fromEntries(
    entries.map(([name, handle]) => [
      name,
      (event: SyntheticEvent) => {
        const control = (event.target as Element).closest(
          name === 'onClick' ? `${elementsWithOwnGestures}, button` : elementsWithOwnGestures,
        )
        if (control === null || control === event.currentTarget) handle(event)
      },
    ]),
  ) as Partial<Handlers>
}
