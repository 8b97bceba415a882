import { type RefObject, useEffect, useRef } from 'react'

/** Keeps the screen above the phone's keyboard, and the field in which somebody types in sight. */
export function useKeyboardRoom(): RefObject<HTMLDivElement | null> {
  const screen = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const element = screen.current
    const viewport = window.visualViewport
    if (!element || !viewport) return
    // Most browsers make the page itself smaller. Safari lays the keyboard over it and moves it up.
    const makeRoom = () => {
      const isZoomed = viewport.scale > 1
      const covered = isZoomed ? 0 : window.innerHeight - viewport.height
      element.style.setProperty('--keyboard', `${Math.max(0, Math.round(covered))}px`)
      element.style.setProperty('--scrolled', `${isZoomed ? 0 : Math.round(viewport.offsetTop)}px`)
    }
    const keepFieldInSight = new ResizeObserver(() => {
      const field = document.activeElement
      if (field?.matches('input, textarea, [contenteditable="true"]'))
        field.scrollIntoView({ block: 'nearest' })
    })
    viewport.addEventListener('resize', makeRoom)
    viewport.addEventListener('scroll', makeRoom)
    keepFieldInSight.observe(element)
    return () => {
      viewport.removeEventListener('resize', makeRoom)
      viewport.removeEventListener('scroll', makeRoom)
      keepFieldInSight.disconnect()
    }
  }, [])
  return screen
}
