import { type RefObject, useEffect, useState } from 'react'
import { isInField } from './text_field.ts'

/** Attributes for a scrollable element: it gets the focus when its page or dialog opens, so that the keyboard scrolls it. */
export const scrollableByKeys = { 'data-scrolls': true, tabIndex: -1 } as const

const scrollKeys: readonly string[] = [' ', 'PageUp', 'PageDown', 'Home', 'End', 'ArrowUp', 'ArrowDown']

/**
 * Moves the focus into a page or dialog when it opens, and back when it closes. With `isBesideWriting`, the focus stays in the
 * text field where the user is writing.
 */
export function useLayerFocus(
  surface: RefObject<HTMLElement | null>,
  isOpen: boolean,
  isBesideWriting = false,
): void {
  const [previous] = useState(() => ({ element: document.activeElement, caret: currentSelection() }))
  useEffect(() => {
    if (!isOpen) return
    const opened = surface.current
    const focused = document.activeElement
    // A field inside the new page or dialog already has the focus. Only its cursor is moved.
    if (opened?.contains(focused)) moveCursorToEnd(focused)
    else if (opened && !(isBesideWriting && isInField(focused)))
      (findScrollable(opened) ?? opened).focus({ preventScroll: true })
    return () => {
      const { element, caret } = previous
      if (!(element instanceof HTMLElement) || element === document.activeElement) return
      element.focus({ preventScroll: true })
      if (!caret || !element.isContentEditable || !element.contains(caret.startContainer)) return
      // Puts the text cursor back where it was. Browsers would put it at the start of the text.
      getSelection()?.removeAllRanges()
      getSelection()?.addRange(caret)
    }
  }, [surface, isOpen, isBesideWriting, previous])
  useEffect(() => {
    if (!isOpen) return
    // The content may have loaded after the focus was moved, or the user has clicked beside the page. Then these keys would
    // scroll nothing.
    const onKeyDown = ({ key }: KeyboardEvent) => {
      const opened = surface.current
      const isUnused = document.activeElement === document.body || document.activeElement === opened
      if (opened && isUnused && scrollKeys.includes(key))
        findScrollable(opened)?.focus({ preventScroll: true })
    }
    window.addEventListener('keydown', onKeyDown, true)
    return () => window.removeEventListener('keydown', onKeyDown, true)
  }, [surface, isOpen])
}

function currentSelection(): Range | undefined {
  const selection = getSelection()
  return selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : undefined
}

function findScrollable(surface: HTMLElement): HTMLElement | undefined {
  const all = surface.querySelectorAll<HTMLElement>('[data-scrolls]')
  return [...all].find((element) => element.clientHeight > 0 && !element.closest('[inert]'))
}

/** Puts the text cursor at the end of the text in a field. Browsers put it at the start. */
function moveCursorToEnd(field: Element | null): void {
  if (!(field instanceof HTMLTextAreaElement || field instanceof HTMLInputElement)) return
  // Some fields, such as checkboxes, have no text cursor.
  if (field.selectionEnd !== null) field.setSelectionRange(field.value.length, field.value.length)
}
