import { type CSSProperties, type PointerEvent, type ReactNode, useRef } from 'react'
import styles from './touch_surface.module.css'

/** One thing that can be changed on a surface, for the keyboard and the screen reader. */
interface Scale {
  readonly label: string
  readonly min?: number
  readonly max: number
  readonly step?: number
  readonly value: number
  readonly onChanged: (value: number) => void
}

interface Props {
  readonly className?: string | undefined
  readonly style?: CSSProperties | undefined
  readonly scales: readonly Scale[]
  /** Only the way aside counts: a finger that goes up or down scrolls the page, and changes nothing. */
  readonly isLevel?: boolean
  /** In shares of the surface's width and height; a finger may leave it. */
  readonly onPoint: (x: number, y: number) => void
  readonly children: ReactNode
}

/** So far a finger goes before one sees where to. */
const decision = 4

/** Something on which a finger looks for a value. The keyboard stays as it is meanwhile. */
export function TouchSurface({ className = '', style, scales, isLevel = false, onPoint, children }: Props) {
  const undecided = useRef<{ readonly x: number; readonly y: number }>(undefined)
  const follow = ({ currentTarget, clientX, clientY }: PointerEvent) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    onPoint((clientX - left) / width, (clientY - top) / height)
  }
  const hold = (event: PointerEvent) => {
    const { currentTarget, pointerId, pointerType, clientX: x, clientY: y } = event
    currentTarget.setPointerCapture(pointerId)
    undecided.current = isLevel && pointerType === 'touch' ? { x, y } : undefined
    if (!undecided.current) follow(event)
  }
  const move = (event: PointerEvent) => {
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    if (undecided.current) {
      const aside = Math.abs(event.clientX - undecided.current.x)
      if (aside < decision || aside <= Math.abs(event.clientY - undecided.current.y)) return
      undecided.current = undefined
    }
    follow(event)
  }
  const release = (event: PointerEvent) => {
    // It was a tap.
    if (undecided.current) follow(event)
    undecided.current = undefined
  }
  return (
    <div
      className={`${styles.surface} ${className}`}
      data-level={isLevel}
      style={style}
      onPointerDown={hold}
      onPointerMove={move}
      onPointerUp={release}
    >
      {scales.map(({ label, onChanged, value, step = 1, ...limits }) => (
        <input
          key={label}
          type="range"
          className={styles.keys}
          aria-label={label}
          {...limits}
          step={step}
          value={Math.round(value / step) * step}
          onChange={({ currentTarget }) => onChanged(currentTarget.valueAsNumber)}
        />
      ))}
      {children}
    </div>
  )
}
