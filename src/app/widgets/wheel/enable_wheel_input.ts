import { trackDrag } from '#app/layers/track_drag.ts'
import type { Spin } from './spin.ts'

/** A touchpad that has said nothing for so long has been left. */
const patience = 100

/** Lets a finger, the mouse, its wheel and the arrow keys turn what is drawn here. Its rows know their numbers. */
export function enableWheelInput(wheel: HTMLElement, spin: Spin): () => void {
  const done = new AbortController()
  const { signal } = done
  const rowHeight = () => wheel.firstElementChild?.clientHeight ?? 1
  let dragsFrom = 0
  let isCaught = false

  const stopFollowing = trackDrag(wheel, {
    way: 'down',
    isWheel: true,
    onStart() {
      isCaught = spin.isTurning
      spin.catch()
      dragsFrom = spin.position
    },
    onMove: (distance) => spin.hold(dragsFrom - distance / rowHeight()),
    onEnd: (_, speed) => spin.release(-speed / rowHeight()),
  })

  wheel.addEventListener(
    'click',
    ({ target }) => {
      const row = target instanceof HTMLElement && target.dataset.row
      if (row && !isCaught) spin.step(Number(row) - spin.position)
    },
    { signal },
  )

  let pause: ReturnType<typeof setTimeout> | undefined
  wheel.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault()
      const rows = event.deltaMode === WheelEvent.DOM_DELTA_PIXEL ? event.deltaY / rowHeight() : event.deltaY
      clearTimeout(pause)
      // A notch of the mouse's wheel is one row; a touchpad tells each little movement.
      if (Math.abs(rows) >= 1) return spin.step(Math.sign(rows))
      spin.hold(spin.position + rows)
      pause = setTimeout(() => spin.step(Math.sign(rows) * 0.4), patience)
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
    done.abort()
    clearTimeout(pause)
    stopFollowing()
    spin.stop()
  }
}
