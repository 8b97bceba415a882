import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import styles from './tooltip.module.css'

/** Nobody who only passes by wants to read. */
const rest = 450
const gap = 4
const margin = 8

/** Says the name of a button that shows only an icon, while the mouse rests on it. */
export function Tooltip() {
  const [button, setButton] = useState<Element>()
  const sign = useRef<HTMLDivElement>(null)

  useEffect(() => {
    // On a phone the browser may speak of a mouse, too.
    if (!matchMedia('(hover: hover)').matches) return
    const done = new AbortController()
    const options = { signal: done.signal, capture: true, passive: true }
    let timer: ReturnType<typeof setTimeout> | undefined
    /** Whoever has pressed it knows what it does. */
    let pressed: Element | null = null
    const forget = () => {
      clearTimeout(timer)
      setButton(undefined)
    }
    const look = ({ pointerType, target }: PointerEvent) => {
      forget()
      const found = buttonAt(target)
      if (found !== pressed) pressed = null
      if (pointerType === 'mouse' && found && !pressed && isOnlyIcon(found))
        timer = setTimeout(setButton, rest, found)
    }
    const press = ({ target }: PointerEvent) => {
      pressed = buttonAt(target)
      forget()
    }
    window.addEventListener('pointerover', look, options)
    window.addEventListener('pointerdown', press, options)
    for (const name of ['keydown', 'wheel', 'blur'] as const) window.addEventListener(name, forget, options)
    return () => {
      clearTimeout(timer)
      done.abort()
    }
  }, [])

  useLayoutEffect(() => {
    const element = sign.current
    if (!element || !button) return
    const { left, top, bottom, width } = button.getBoundingClientRect()
    const { offsetWidth, offsetHeight } = element
    const x = left + (width - offsetWidth) / 2
    const isAbove = top >= offsetHeight + gap
    element.style.left = `${Math.max(margin, Math.min(x, innerWidth - margin - offsetWidth))}px`
    element.style.top = `${isAbove ? top - gap - offsetHeight : bottom + gap}px`
  }, [button])

  return (
    button && (
      <div ref={sign} className={styles.sign} aria-hidden>
        {button.getAttribute('aria-label')}
      </div>
    )
  )
}

const buttonAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest('button[aria-label]') : null

/** What lies over a card or dims the page has a name for screen readers, and is no button to anybody else. */
const isOnlyIcon = (button: Element) => button.querySelector('svg') !== null && button.textContent === ''
