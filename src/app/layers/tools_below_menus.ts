import type { MouseEvent } from 'react'

/** For a bar of tools. A small menu leaves it in sight: a tap on a tool there closes the menu, and counts. */
export const staysUsable = { 'data-stays-at-hand': true } as const

/** The tool that was meant by a tap beside a menu. On the one that has opened the menu, a tap closes it. */
export function toolBelow(
  { clientX, clientY }: MouseEvent,
  menuOf: HTMLElement,
): HTMLButtonElement | undefined {
  const tool = document
    .elementsFromPoint(clientX, clientY)
    .find((element) => element.closest('[data-stays-at-hand]'))
    ?.closest('button')
  return tool && !menuOf.contains(tool) ? tool : undefined
}
