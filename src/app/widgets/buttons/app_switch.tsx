import { type MouseEvent, type PointerEvent, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import styles from './app_switch.module.css'

interface Props {
  readonly value: boolean
  /** Left out, the switch only shows. */
  readonly onChanged?: ((value: boolean) => void) | undefined
  readonly label: string
}

/** How far the thumb travels, and how far a finger moves before it drags. */
const way = 20
const slop = 6

/** It never switches itself: it asks its owner, and then shows what the owner says. */
export function AppSwitch({ value, onChanged, label }: Props) {
  /** Where a finger holds the thumb: 0 off, 1 on. */
  const [held, setHeld] = useState<number>()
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
      if (Math.abs(moved) < slop) return
      wasDragged.current = true
      drag.current.x = clientX
      haptics.lightImpact()
      return
    }
    setHeld(clamp(drag.current.from + moved / way, 0, 1))
  }
  const release = () => {
    drag.current = undefined
    setHeld(undefined)
    if (held !== undefined && held >= 0.5 !== value) onChanged?.(!value)
  }
  const onClick = ({ detail }: MouseEvent) => {
    // The click that ends a drag. One from the keyboard counts as none.
    if (wasDragged.current && detail > 0) return
    onChanged?.(!value)
    haptics.lightImpact()
  }

  const position = held ?? Number(value)
  return (
    <button
      type="button"
      role="switch"
      aria-checked={value}
      aria-label={label}
      disabled={!onChanged}
      className={`${styles.box} ${held === undefined ? '' : styles.held}`}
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
