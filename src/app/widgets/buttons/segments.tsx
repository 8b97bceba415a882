import { haptics } from '#app/layers/haptics.ts'
import { radio } from './radio.ts'
import styles from './segments.module.css'

interface Props<Value> {
  readonly label: string
  readonly segments: readonly { readonly text: string; readonly value: Value }[]
  readonly value: Value
  readonly onChange: (value: Value) => void
  /** The chosen one has the primary colour, or is raised like paper. */
  readonly look?: 'pill' | 'raised'
}

/** A few short words side by side, of which one holds. */
export function Segments<Value extends string | number | boolean>(props: Props<Value>) {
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
          {...radio(segment.value === value)}
          className={styles.segment}
          onClick={() => choose(segment.value)}
        >
          {segment.text}
        </button>
      ))}
    </div>
  )
}
