import { type RefObject, useEffect, useState } from 'react'
import { isField } from './text_field.ts'

/** For what scrolls on a surface: it takes the focus when the surface opens, and so the keys that scroll. */
export const scrollsByKeys = { 'data-scrolls': true, tabIndex: -1 } as const

/**
 * Brings the focus into a surface that opens, and back to where it was when the surface closes. A surface that
 * lies beside the writing leaves the focus there.
 */
export function useFocus(
  surface: RefObject<HTMLElement | null>,
  isOpen: boolean,
  isBesideWriting = false,
): void {
  const [previous] = useState(() => ({ element: document.activeElement, caret: caretNow() }))
  useEffect(() => {
    if (!isOpen) return
    const opened = surface.current
    const inside = document.activeElement
    // A field inside has taken it already.
    if (opened?.contains(inside)) goBehindText(inside)
    else if (opened && !(isBesideWriting && isField(inside)))
      (scrollerIn(opened) ?? opened).focus({ preventScroll: true })
    return () => {
      const { element, caret } = previous
      if (!(element instanceof HTMLElement) || element === document.activeElement) return
      element.focus({ preventScroll: true })
      if (!caret || !element.isContentEditable || !element.contains(caret.startContainer)) return
      // Browsers begin anew at the first letter.
      getSelection()?.removeAllRanges()
      getSelection()?.addRange(caret)
    }
  }, [surface, isOpen, isBesideWriting, previous])
}

function caretNow(): Range | undefined {
  const selection = getSelection()
  return selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : undefined
}

function scrollerIn(surface: HTMLElement): HTMLElement | undefined {
  const all = surface.querySelectorAll<HTMLElement>('[data-scrolls]')
  return [...all].find((element) => element.clientHeight > 0)
}

/** The cursor goes behind the text that a field has already; browsers begin before it. */
function goBehindText(field: Element | null): void {
  if (!(field instanceof HTMLTextAreaElement || field instanceof HTMLInputElement)) return
  // Not every field has a caret.
  if (field.selectionEnd !== null) field.setSelectionRange(field.value.length, field.value.length)
}
