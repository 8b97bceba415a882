/**
 * CSS selector for elements in which the user types or drags to choose a value. A gesture that begins in one doesn't drag the
 * page.
 */
const fields = 'input, textarea, [contenteditable]:not([contenteditable="false"])'

export function isInField(target: EventTarget | null): target is HTMLElement {
  return target instanceof Element && target.closest(fields) !== null
}

/** CSS selector for elements that can be pressed but have no text cursor, and for panels that are used while writing. */
const buttons = 'button, a, summary, [role="button"], [data-beside-writing]'

/**
 * Keeps the focus in a text field when a button beside it is pressed. Otherwise the phone's keyboard would close with each tap.
 * Call this at `mousedown`, which browsers also send for a finger.
 */
export function keepFocusInField(event: Event): void {
  const { target } = event
  if (!isInField(document.activeElement) || isInField(target)) return
  if (target instanceof Element && target.closest(buttons)) event.preventDefault()
}
