import { type RefObject, useEffect, useRef } from 'react'
import { isInField } from '#app/layers/text_field.ts'

/** Minimum height of an on-screen keyboard in pixels. The browser's own toolbars take less. */
const minKeyboardHeight = 120

/** Keeps the app above the phone's on-screen keyboard, and the focused text field visible. */
export function useKeepAboveKeyboard(): RefObject<HTMLDivElement | null> {
  const screen = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const element = screen.current
    const viewport = window.visualViewport
    if (!element || !viewport) return
    const largest = { width: 0, height: 0 }
    const isKeyboardUp = () => {
      const { width, height } = viewport
      if (width !== largest.width) Object.assign(largest, { width, height })
      largest.height = Math.max(height, largest.height)
      return isInField(document.activeElement) && largest.height - height >= minKeyboardHeight
    }
    // Most browsers make the page smaller when the on-screen keyboard opens. Safari puts the keyboard over the page and scrolls
    // the page up.
    const updateLayout = () => {
      const isZoomed = viewport.scale > 1
      const coveredHeight = isZoomed ? 0 : window.innerHeight - viewport.height
      element.style.setProperty('--keyboard', `${Math.max(0, Math.round(coveredHeight))}px`)
      // While the on-screen keyboard is open, it covers the lower edge of the phone. The page then needs no space there.
      element.toggleAttribute('data-keyboard', !isZoomed && isKeyboardUp())
      element.style.setProperty('--scrolled', `${isZoomed ? 0 : Math.round(viewport.offsetTop)}px`)
    }
    const fieldObserver = new ResizeObserver(() => {
      const field = document.activeElement
      // The text of an entry can be higher than the screen. Its editor keeps the cursor visible itself.
      if (isInField(field) && !field.isContentEditable) field.scrollIntoView({ block: 'nearest' })
    })
    updateLayout()
    viewport.addEventListener('resize', updateLayout)
    viewport.addEventListener('scroll', updateLayout)
    fieldObserver.observe(element)
    return () => {
      viewport.removeEventListener('resize', updateLayout)
      viewport.removeEventListener('scroll', updateLayout)
      fieldObserver.disconnect()
    }
  }, [])
  return screen
}
