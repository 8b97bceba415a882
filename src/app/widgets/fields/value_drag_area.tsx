import { type CSSProperties, type PointerEvent, type ReactNode, useRef } from 'react'
import styles from './value_drag_area.module.css'

/**
 * A value that the user changes on a surface, for example the saturation on a colour picker. The keyboard and screen readers
 * use an invisible slider for it.
 */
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
  /** Whether only a horizontal movement of the finger changes the value. A vertical one then scrolls the page. */
  readonly isLevel?: boolean
  /**
   * Called with the position of the finger as fractions of the surface's width and height. They are below 0 or above 1 if the
   * finger has left the surface.
   */
  readonly onPoint: (x: number, y: number) => void
  readonly children: ReactNode
}

/** Distance in px after which a finger's movement counts as horizontal or vertical. */
const directionThreshold = 4

/** A surface on which the user picks a value with a finger or the mouse. */
export function ValueDragArea({ className = '', style, scales, isLevel = false, onPoint, children }: Props) {
  const undecidedStart = useRef<{ readonly x: number; readonly y: number }>(undefined)
  const reportPoint = ({ currentTarget, clientX, clientY }: PointerEvent) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    onPoint((clientX - left) / width, (clientY - top) / height)
  }
  const onPointerDown = (event: PointerEvent) => {
    const { currentTarget, pointerId, pointerType, clientX: x, clientY: y } = event
    currentTarget.setPointerCapture(pointerId)
    undecidedStart.current = isLevel && pointerType === 'touch' ? { x, y } : undefined
    if (!undecidedStart.current) reportPoint(event)
  }
  const onPointerMove = (event: PointerEvent) => {
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    if (undecidedStart.current) {
      const horizontal = Math.abs(event.clientX - undecidedStart.current.x)
      if (horizontal < directionThreshold || horizontal <= Math.abs(event.clientY - undecidedStart.current.y))
        return
      undecidedStart.current = undefined
    }
    reportPoint(event)
  }
  const onPointerUp = (event: PointerEvent) => {
    // The finger hasn't moved far enough to scroll the page or to drag: it was a tap.
    if (undecidedStart.current) reportPoint(event)
    undecidedStart.current = undefined
  }
  return (
    <div
      className={`${styles.surface} ${className}`}
      data-level={isLevel}
      style={style}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onPointerUp={onPointerUp}
    >
      {scales.map(({ label, onChanged, value, step = 1, ...limits }) => (
        <input
          key={label}
          type="range"
          className={styles.hiddenSlider}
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
