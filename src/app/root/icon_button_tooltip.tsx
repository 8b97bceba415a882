import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import styles from './icon_button_tooltip.module.css'

/** Time in ms for which the mouse has to rest on a button before its tooltip appears. */
const hoverDelay = 450
const gap = 4
const margin = 8

/** Tooltip that shows the name of an icon button while the mouse rests on it. */
export function IconButtonTooltip() {
  const [button, setButton] = useState<Element>()
  const tooltip = useRef<HTMLDivElement>(null)

  useEffect(() => {
    // Devices without a mouse get no tooltips. Their browsers can report a mouse too, so `pointerType` alone isn't enough.
    if (!matchMedia('(hover: hover)').matches) return
    const listeners = new AbortController()
    const options = { signal: listeners.signal, capture: true, passive: true }
    let timer: ReturnType<typeof setTimeout> | undefined
    /** The button that was pressed last. It gets no tooltip until the mouse has been elsewhere. */
    let pressed: Element | null = null
    const hide = () => {
      clearTimeout(timer)
      setButton(undefined)
    }
    const onPointerOver = ({ pointerType, target }: PointerEvent) => {
      hide()
      const found = buttonAt(target)
      if (found !== pressed) pressed = null
      if (pointerType === 'mouse' && found && !pressed && isOnlyIcon(found))
        timer = setTimeout(setButton, hoverDelay, found)
    }
    const onPointerDown = ({ target }: PointerEvent) => {
      pressed = buttonAt(target)
      hide()
    }
    window.addEventListener('pointerover', onPointerOver, options)
    window.addEventListener('pointerdown', onPointerDown, options)
    for (const name of ['keydown', 'wheel', 'blur'] as const) window.addEventListener(name, hide, options)
    return () => {
      clearTimeout(timer)
      listeners.abort()
    }
  }, [])

  useLayoutEffect(() => {
    const element = tooltip.current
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
      <div ref={tooltip} className={styles.tooltip} aria-hidden>
        {button.getAttribute('aria-label')}
      </div>
    )
  )
}

const buttonAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest('button[aria-label]') : null

/**
 * Whether a button shows only an icon, and so needs a tooltip. Invisible buttons that cover a card or the background of a
 * dialog also have a label for screen readers, but get no tooltip.
 */
const isOnlyIcon = (button: Element) => button.querySelector('svg') !== null && button.textContent === ''
