import type { CSSProperties, PointerEvent } from 'react'
import styles from './color_surface.module.css'

/** One thing that can be changed on a surface, for the keyboard and the screen reader. */
interface Scale {
  readonly label: string
  readonly max: number
  readonly value: number
  readonly onChanged: (value: number) => void
}

interface Props {
  readonly className: string | undefined
  readonly style?: CSSProperties
  readonly scales: readonly Scale[]
  /** In shares of the surface's width and height; a finger may leave it. */
  readonly onPoint: (x: number, y: number) => void
  readonly thumb: Readonly<Record<'left' | 'top' | 'background', string>>
}

/** Something on which a finger looks for a colour. */
export function ColorSurface({ className, style, scales, onPoint, thumb }: Props) {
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
      {scales.map(({ label, max, value, onChanged }) => (
        <input
          key={label}
          type="range"
          className={styles.keys}
          aria-label={label}
          max={max}
          value={Math.round(value)}
          onChange={({ currentTarget }) => onChanged(currentTarget.valueAsNumber)}
        />
      ))}
      <span className={styles.thumb} style={thumb} />
    </div>
  )
}
