import { clamp } from '#common/numbers/clamp.ts'
import styles from './app_slider.module.css'
import { ValueDragArea } from './value_drag_area.tsx'

interface Props {
  readonly label: string
  readonly min: number
  readonly max: number
  /** The slider's number. If it is outside the range, the thumb is at the nearer end. */
  readonly value: number
  /** Called while the user drags the slider, for each whole number that it reaches. */
  readonly onChanged: (value: number) => void
}

/** A slider for whole numbers. */
export function AppSlider({ label, min, max, value, onChanged }: Props) {
  const clampedValue = clamp(value, min, max)
  const change = (next: number) => next !== value && onChanged(next)
  return (
    <div className={styles.slider}>
      <ValueDragArea
        className={styles.surface}
        style={{ '--share': (clampedValue - min) / (max - min) }}
        isLevel
        scales={[{ label, min, max, value: clampedValue, onChanged: change }]}
        onPoint={(x) => change(Math.round(min + clamp(x, 0, 1) * (max - min)))}
      >
        <span className={styles.thumb} />
      </ValueDragArea>
    </div>
  )
}
