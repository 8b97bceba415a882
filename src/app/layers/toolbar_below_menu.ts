import type { MouseEvent } from 'react'

/** For a toolbar that stays usable below a small menu: a tap on one of its buttons closes the menu and presses the button. */
export const usableBelowMenu = { 'data-stays-usable': true } as const

/**
 * Returns the toolbar button at the position of a tap outside a menu. Not for the button that has opened the menu: there a tap
 * only closes it.
 */
export function toolbarButtonAt(
  { clientX, clientY }: MouseEvent,
  menuOf: HTMLElement,
): HTMLButtonElement | undefined {
  const tool = document
    .elementsFromPoint(clientX, clientY)
    .find((element) => element.closest('[data-stays-usable]'))
    ?.closest('button')
  return tool && !menuOf.contains(tool) ? tool : undefined
}
