import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

interface Taps {
  readonly onTap?: (() => void) | undefined
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

const longPress = 500
const doubleTap = 300
const unsteadiness = 10

/**
 * Tells apart what a finger can do with a button. The mouse's other button and the menu key stand for a long press.
 * A single tap waits for a second one only where a double tap means something.
 */
export function useTaps({ onTap, onLongPress, onDoubleTap }: Taps) {
  const press = useRef<{ readonly x: number; readonly y: number }>(undefined)
  const wasLong = useRef(false)
  const pressTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const tapTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(
    () => () => {
      clearTimeout(pressTimer.current)
      clearTimeout(tapTimer.current)
    },
    [],
  )

  const endPress = () => clearTimeout(pressTimer.current)
  const pressLong = () => {
    endPress()
    if (wasLong.current) return
    wasLong.current = true
    onLongPress?.()
  }
  const onClick = ({ detail }: MouseEvent) => {
    // The click that ends a long press. One from the keyboard counts as none.
    if (wasLong.current && detail > 0) return
    if (!onDoubleTap) return onTap?.()
    if (tapTimer.current === undefined) {
      tapTimer.current = setTimeout(() => {
        tapTimer.current = undefined
        onTap?.()
      }, doubleTap)
      return
    }
    clearTimeout(tapTimer.current)
    tapTimer.current = undefined
    onDoubleTap()
  }
  if (!onLongPress) return { onClick }
  return {
    onClick,
    onPointerDown({ button, clientX: x, clientY: y }: PointerEvent) {
      wasLong.current = false
      if (button !== 0) return
      press.current = { x, y }
      pressTimer.current = setTimeout(pressLong, longPress)
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = press.current ?? { x: clientX, y: clientY }
      if (Math.hypot(clientX - x, clientY - y) > unsteadiness) endPress()
    },
    onPointerUp: endPress,
    onPointerCancel: endPress,
    onContextMenu(event: MouseEvent) {
      event.preventDefault()
      pressLong()
    },
  }
}
