import { type RefObject, useEffect, useState } from 'react'

/** Brings the focus into a surface that opens, and back to where it was when the surface closes. */
export function useFocus(surface: RefObject<HTMLElement | null>, isOpen: boolean): void {
  const [previous] = useState(() => document.activeElement)
  useEffect(() => {
    if (!isOpen) return
    const opened = surface.current
    // A field inside may have taken it already.
    if (opened && !opened.contains(document.activeElement)) opened.focus({ preventScroll: true })
    return () => {
      if (previous instanceof HTMLElement) previous.focus({ preventScroll: true })
    }
  }, [surface, isOpen, previous])
}
