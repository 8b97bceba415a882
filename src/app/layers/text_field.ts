/** Where somebody types or looks for a value with the finger: what is done inside belongs to the field. */
const fields = 'input, textarea, [contenteditable]:not([contenteditable="false"])'

export function isField(target: EventTarget | null): target is HTMLElement {
  return target instanceof Element && target.closest(fields) !== null
}
