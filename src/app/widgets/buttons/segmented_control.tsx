import { haptics } from '#app/layers/haptics.ts'
import { radioAttributes } from './radio_attributes.ts'
import styles from './segmented_control.module.css'

interface Props<Value> {
  readonly label: string
  readonly segments: readonly { readonly text: string; readonly value: Value }[]
  readonly value: Value
  readonly onChange: (value: Value) => void
  /** Appearance of the chosen segment: `pill` is filled with a colour, `raised` looks like a raised surface. */
  readonly look?: 'pill' | 'raised'
}

/** A few short texts side by side, of which the user chooses one (segmented control). */
export function SegmentedControl<Value extends string | number | boolean>(props: Props<Value>) {
  const { label, segments, value, onChange, look = 'pill' } = props
  const choose = (chosen: Value) => {
    if (chosen === value) return
    haptics.selectionClick()
    onChange(chosen)
  }
  return (
    <div role="radiogroup" aria-label={label} className={`${styles.segments} ${styles[look]}`}>
      {segments.map((segment) => (
        <button
          key={segment.text}
          type="button"
          {...radioAttributes(segment.value === value)}
          className={styles.segment}
          onClick={() => choose(segment.value)}
        >
          {segment.text}
        </button>
      ))}
    </div>
  )
}
