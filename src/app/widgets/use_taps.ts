import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'
import { doubleTapLimits, ignoreClickOfThisPress, tapTolerance } from '#app/layers/double_taps.ts'
import { layers } from '#app/layers/layers.ts'

interface Taps {
  readonly onTap?: (() => void) | undefined
  readonly onLongPress?: (() => void) | undefined
  readonly onDoubleTap?: (() => void) | undefined
}

const longPressTime = 500

interface Point {
  readonly x: number
  readonly y: number
}

/**
 * Returns event handlers that distinguish taps, double taps and long presses on a button. The right mouse button and the menu
 * key count as a long press.
 *
 * The first tap calls `onTap` at once. If a second tap follows quickly, it closes what the first has opened, and then calls
 * `onDoubleTap`.
 */
export function useTaps({ onTap, onLongPress, onDoubleTap }: Taps) {
  const press = useRef<Point>(undefined)
  const wasLong = useRef(false)
  const pressTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(pressTimer.current), [])

  const cancelLongPress = () => clearTimeout(pressTimer.current)
  const triggerLongPress = () => {
    cancelLongPress()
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
      // If a dialog has opened by itself during the long press, the press is ignored. It would open a second dialog.
      pressTimer.current = setTimeout(
        () => layers.layers.value.at(-1) === top && triggerLongPress(),
        longPressTime,
      )
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = press.current ?? { x: clientX, y: clientY }
      if (Math.hypot(clientX - x, clientY - y) > tapTolerance) cancelLongPress()
    },
    onPointerUp: cancelLongPress,
    onPointerCancel: cancelLongPress,
    onContextMenu(event: MouseEvent) {
      event.preventDefault()
      triggerLongPress()
    },
  }
}

/**
 * Calls `onDoubleTap` if a second tap follows quickly. Listens on the whole window, because the second tap can land on whatever
 * the first one has opened.
 */
function awaitSecondTap({ x, y }: Point, onDoubleTap: () => void): void {
  const { length: openCount } = layers.layers.value
  const controller = new AbortController()
  const onClick = (event: globalThis.MouseEvent) => {
    controller.abort()
    if (Math.hypot(event.clientX - x, event.clientY - y) > doubleTapLimits.distance) return
    event.stopPropagation()
    event.preventDefault()
    while (layers.layers.value.length > openCount) layers.pop()
    onDoubleTap()
  }
  window.addEventListener('click', onClick, { capture: true, signal: controller.signal })
  setTimeout(() => controller.abort(), doubleTapLimits.time)
}
