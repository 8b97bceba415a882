import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import styles from './name_sign.module.css'

/** Nobody who only passes by wants to read. */
const rest = 450
const gap = 4
const margin = 8

/** Says the name of a button that shows only an icon, while the mouse rests on it. */
export function NameSign() {
  const [button, setButton] = useState<Element>()
  const sign = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const done = new AbortController()
    const options = { signal: done.signal, capture: true, passive: true }
    let timer: ReturnType<typeof setTimeout> | undefined
    const forget = () => {
      clearTimeout(timer)
      setButton(undefined)
    }
    const look = ({ pointerType, target }: PointerEvent) => {
      forget()
      const found = target instanceof Element ? target.closest('button[aria-label]') : null
      if (pointerType === 'mouse' && found && isOnlyIcon(found)) timer = setTimeout(setButton, rest, found)
    }
    window.addEventListener('pointerover', look, options)
    for (const name of ['pointerdown', 'keydown', 'wheel', 'blur'] as const)
      window.addEventListener(name, forget, options)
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

/** What lies over a card or dims the page has a name for screen readers, and is no button to anybody else. */
const isOnlyIcon = (button: Element) => button.querySelector('svg') !== null && button.textContent === ''
