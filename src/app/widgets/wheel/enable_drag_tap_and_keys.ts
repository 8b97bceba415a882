import { trackDrag } from '#app/layers/track_drag.ts'
import type { WheelMotion } from './wheel_motion.ts'

/** Time in ms without an event after which the user's gesture on a touchpad has ended. */
const gestureEndDelay = 100

/**
 * Lets the user turn the wheel of a picker by dragging, tapping a row, the mouse wheel, a touchpad or the arrow keys. Every row
 * needs its number in `data-row`. Returns a function that ends this.
 */
export function enableDragTapAndKeys(wheel: HTMLElement, spin: WheelMotion): () => void {
  const controller = new AbortController()
  const { signal } = controller
  const rowHeight = () => wheel.firstElementChild?.clientHeight ?? 1
  let dragStart = 0
  let wasTurning = false

  const stopFollowing = trackDrag(wheel, {
    way: 'down',
    isWheel: true,
    onStart() {
      wasTurning = spin.isTurning
      spin.grab()
      dragStart = spin.position
    },
    onMove: (distance) => spin.dragTo(dragStart - distance / rowHeight()),
    onEnd: (_, speed) => spin.release(-speed / rowHeight()),
  })

  wheel.addEventListener(
    'click',
    ({ target }) => {
      const row = target instanceof HTMLElement && target.dataset.row
      if (row && !wasTurning) spin.step(Number(row) - spin.position)
    },
    { signal },
  )

  let endTimer: ReturnType<typeof setTimeout> | undefined
  wheel.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault()
      const rows = event.deltaMode === WheelEvent.DOM_DELTA_PIXEL ? event.deltaY / rowHeight() : event.deltaY
      clearTimeout(endTimer)
      // One notch of a mouse wheel turns the picker by one row. A touchpad reports many small movements instead.
      if (Math.abs(rows) >= 1) return spin.step(Math.sign(rows))
      spin.dragTo(spin.position + rows)
      endTimer = setTimeout(() => spin.step(Math.sign(rows) * 0.4), gestureEndDelay)
    },
    { signal, passive: false },
  )

  wheel.addEventListener(
    'keydown',
    (event) => {
      const rows = { ArrowDown: 1, ArrowUp: -1 }[event.key]
      if (rows === undefined) return
      event.preventDefault()
      spin.step(rows)
    },
    { signal },
  )

  return () => {
    controller.abort()
    clearTimeout(endTimer)
    stopFollowing()
    spin.stop()
  }
}
