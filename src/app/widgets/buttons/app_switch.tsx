import { type MouseEvent, type PointerEvent, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import styles from './app_switch.module.css'

interface Props {
  readonly value: boolean
  /** Called when the user turns the switch on or off. Without this function the switch is disabled. */
  readonly onChanged?: ((value: boolean) => void) | undefined
  readonly label: string
}

/** Distances in px: how far the switch's thumb can move, and how far a finger must move before it drags the thumb. */
const travel = 20
const dragThreshold = 6

/** A switch that turns a setting on or off. Its position always follows `value`: a tap only calls `onChanged`. */
export function AppSwitch({ value, onChanged, label }: Props) {
  /** Position of the switch's thumb while a finger drags it, from 0 (off) to 1 (on). */
  const [dragPosition, setDragPosition] = useState<number>()
  const drag = useRef<{ x: number; from: number } | undefined>(undefined)
  const wasDragged = useRef(false)

  const onPointerDown = (event: PointerEvent<HTMLButtonElement>) => {
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { x: event.clientX, from: Number(value) }
    wasDragged.current = false
  }
  const onPointerMove = ({ clientX }: PointerEvent) => {
    if (!drag.current) return
    const moved = clientX - drag.current.x
    if (!wasDragged.current) {
      if (Math.abs(moved) < dragThreshold) return
      wasDragged.current = true
      drag.current.x = clientX
      haptics.lightImpact()
      return
    }
    setDragPosition(clamp(drag.current.from + moved / travel, 0, 1))
  }
  const release = () => {
    drag.current = undefined
    setDragPosition(undefined)
    if (dragPosition !== undefined && dragPosition >= 0.5 !== value) onChanged?.(!value)
  }
  const onClick = ({ detail }: MouseEvent) => {
    // The click that follows a drag of the switch must not change it again. A click from the keyboard has `detail` 0 and always
    // counts.
    if (wasDragged.current && detail > 0) return
    onChanged?.(!value)
    haptics.lightImpact()
  }

  const position = dragPosition ?? Number(value)
  return (
    <button
      type="button"
      role="switch"
      aria-checked={value}
      aria-label={label}
      disabled={!onChanged}
      className={`${styles.box} ${dragPosition === undefined ? '' : styles.dragged}`}
      style={{ '--position': position }}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onPointerUp={release}
      onPointerCancel={release}
      onClick={onClick}
    >
      <span className={styles.track}>
        <span className={styles.thumb} />
      </span>
    </button>
  )
}
