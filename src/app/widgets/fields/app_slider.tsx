import { clamp } from '#common/numbers/clamp.ts'
import styles from './app_slider.module.css'
import { TouchSurface } from './touch_surface.tsx'

interface Props {
  readonly label: string
  readonly min: number
  readonly max: number
  /** Outside of the scale the thumb stands at its nearer end. */
  readonly value: number
  /** While the finger moves, with each whole number that it passes. */
  readonly onChanged: (value: number) => void
}

/** Chooses a whole number. */
export function AppSlider({ label, min, max, value, onChanged }: Props) {
  const shown = clamp(value, min, max)
  const change = (next: number) => next !== value && onChanged(next)
  return (
    <div className={styles.slider}>
      <TouchSurface
        className={styles.surface}
        style={{ '--share': (shown - min) / (max - min) }}
        isLevel
        scales={[{ label, min, max, value: shown, onChanged: change }]}
        onPoint={(x) => change(Math.round(min + clamp(x, 0, 1) * (max - min)))}
      >
        <span className={styles.thumb} />
      </TouchSurface>
    </div>
  )
}
