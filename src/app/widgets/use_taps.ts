import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'
import { layers } from '#app/layers/layers.ts'
import { doubleTap, ignoreClickOfThisPress, tapTolerance } from '#app/layers/taps.ts'

interface Taps {
  readonly onTap?: (() => void) | undefined
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

const longPress = 500

interface Point {
  readonly x: number
  readonly y: number
}

/**
 * Tells apart what a finger can do with a button. The mouse's other button and the menu key stand for a long press.
 * The first tap acts at once; a second one takes back what it has opened, and acts for both.
 */
export function useTaps({ onTap, onLongPress, onDoubleTap }: Taps) {
  const press = useRef<Point>(undefined)
  const wasLong = useRef(false)
  const pressTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(pressTimer.current), [])

  const endPress = () => clearTimeout(pressTimer.current)
  const pressLong = () => {
    endPress()
    if (wasLong.current) return
    wasLong.current = true
    ignoreClickOfThisPress()
    onLongPress?.()
  }
  const onClick = ({ detail, clientX, clientY }: MouseEvent) => {
    if (onDoubleTap && detail > 0) awaitSecondTap({ x: clientX, y: clientY }, onDoubleTap)
    onTap?.()
  }
  if (!onLongPress) return { onClick }
  return {
    onClick,
    onPointerDown({ button, clientX: x, clientY: y }: PointerEvent) {
      wasLong.current = false
      if (button !== 0) return
      press.current = { x, y }
      const top = layers.layers.value.at(-1)
      // Something may come up meanwhile by itself, and two things at once are too many.
      pressTimer.current = setTimeout(() => layers.layers.value.at(-1) === top && pressLong(), longPress)
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = press.current ?? { x: clientX, y: clientY }
      if (Math.hypot(clientX - x, clientY - y) > tapTolerance) endPress()
    },
    onPointerUp: endPress,
    onPointerCancel: endPress,
    onContextMenu(event: MouseEvent) {
      event.preventDefault()
      pressLong()
    },
  }
}

/** It comes down on whatever the first one has opened, so the whole page listens for it. */
function awaitSecondTap({ x, y }: Point, onDoubleTap: () => void): void {
  const { length: open } = layers.layers.value
  const over = new AbortController()
  const onClick = (event: globalThis.MouseEvent) => {
    over.abort()
    if (Math.hypot(event.clientX - x, event.clientY - y) > doubleTap.way) return
    event.stopPropagation()
    event.preventDefault()
    while (layers.layers.value.length > open) layers.pop()
    onDoubleTap()
  }
  window.addEventListener('click', onClick, { capture: true, signal: over.signal })
  setTimeout(() => over.abort(), doubleTap.time)
}
