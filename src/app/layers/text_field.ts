/** Where somebody types or looks for a value with the finger: what is done inside belongs to the field. */
const fields = 'input, textarea, [contenteditable]:not([contenteditable="false"])'

export function isField(target: EventTarget | null): target is HTMLElement {
  return target instanceof Element && target.closest(fields) !== null
}

/** What is pressed, and has nothing to do with a caret; and panels for choosing while one writes. */
const buttons = 'button, a, summary, [role="button"], [data-beside-writing]'

/**
 * A button beside a field acts for what is written there, and leaves it the focus: else the phone's keyboard goes away
 * with each tap. Call it when the mouse goes down; browsers tell of a finger so, too.
 */
export function keepFocusInField(event: Event): void {
  const { target } = event
  if (!isField(document.activeElement) || isField(target)) return
  if (target instanceof Element && target.closest(buttons)) event.preventDefault()
}
