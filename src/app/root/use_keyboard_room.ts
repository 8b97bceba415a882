import { type RefObject, useEffect, useRef } from 'react'
import { isField } from '#app/layers/text_field.ts'

/** In pixels; a browser's own bars take less when they come. */
const lowestKeyboard = 120

/** Keeps the screen above the phone's keyboard, and the field in which somebody types in sight. */
export function useKeyboardRoom(): RefObject<HTMLDivElement | null> {
  const screen = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const element = screen.current
    const viewport = window.visualViewport
    if (!element || !viewport) return
    const highest = { width: 0, height: 0 }
    const isKeyboardUp = () => {
      const { width, height } = viewport
      if (width !== highest.width) Object.assign(highest, { width, height })
      highest.height = Math.max(height, highest.height)
      return isField(document.activeElement) && highest.height - height >= lowestKeyboard
    }
    // Most browsers make the page itself smaller. Safari lays the keyboard over it and moves it up.
    const makeRoom = () => {
      const isZoomed = viewport.scale > 1
      const covered = isZoomed ? 0 : window.innerHeight - viewport.height
      element.style.setProperty('--keyboard', `${Math.max(0, Math.round(covered))}px`)
      // It covers the phone's own lower edge.
      element.toggleAttribute('data-keyboard', !isZoomed && isKeyboardUp())
      element.style.setProperty('--scrolled', `${isZoomed ? 0 : Math.round(viewport.offsetTop)}px`)
    }
    const keepFieldInSight = new ResizeObserver(() => {
      const field = document.activeElement
      // The text of an entry is higher than the screen, and its editor looks after the cursor.
      if (isField(field) && !field.isContentEditable) field.scrollIntoView({ block: 'nearest' })
    })
    makeRoom()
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
