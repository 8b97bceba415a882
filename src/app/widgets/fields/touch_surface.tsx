import type { CSSProperties, PointerEvent, ReactNode } from 'react'
import styles from './touch_surface.module.css'

/** One thing that can be changed on a surface, for the keyboard and the screen reader. */
export interface Scale {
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
  /** In shares of the surface's width and height; a finger may leave it. */
  readonly onPoint: (x: number, y: number) => void
  readonly children: ReactNode
}

/** Something on which a finger looks for a value. Who writes meanwhile keeps the keyboard. */
export function TouchSurface({ className = '', style, scales, onPoint, children }: Props) {
  const follow = ({ currentTarget, clientX, clientY }: PointerEvent) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    onPoint((clientX - left) / width, (clientY - top) / height)
  }
  return (
    <div
      className={`${styles.surface} ${className}`}
      style={style}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        follow(event)
      }}
      onPointerMove={(event) => event.currentTarget.hasPointerCapture(event.pointerId) && follow(event)}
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
