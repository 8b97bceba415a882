import type { MouseEvent } from 'react'

/**
 * Attribute for a toolbar that stays usable while a small menu is open: a tap on one of its buttons closes the menu and presses
 * the button.
 */
export const usableWhileMenuIsOpen = { 'data-stays-usable': true } as const

/**
 * Returns the toolbar button that the user has tapped while a menu is open. Undefined for the button that has opened the menu:
 * a tap on it only closes the menu.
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
