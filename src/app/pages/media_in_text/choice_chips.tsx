/*
 * Shows a labeled group of chips that behave like radio buttons. The component keeps no state: a
 * tap reports the value, and the mark moves only when the parent passes a new `value`.
 */
import { haptics } from '#app/layers/haptics.ts'
import { radioAttributes } from '#app/widgets/buttons/radio_attributes.ts'
import styles from './choice_chips.module.css'

interface Props<Value> {
  readonly label: string
  /**
   * The text also serves as React's key, so it must be unique within the row. Values are compared
   * with `===`, so equal but separate objects wouldn't match.
   */
  readonly choices: readonly { readonly text: string; readonly value: Value }[]
  readonly value: Value
  readonly onChange: (value: Value) => void
}

/** A row of buttons that scrolls sideways, from which the user chooses one option. */
export function ChoiceChips<Value>({ label, choices, value, onChange }: Props<Value>) {
  const choose = (chosen: Value) => {
    haptics.selectionClick()
    onChange(chosen)
  }
  return (
    <div role="radiogroup" className={styles.row} aria-label={label}>
      <p className={styles.label}>{label}</p>
      <div className={styles.chips}>
        {choices.map((choice) => (
          <button
            key={choice.text}
            type="button"
            className={styles.chip}
            {...radioAttributes(choice.value === value)}
            onClick={() => choose(choice.value)}
          >
            {choice.text}
          </button>
        ))}
      </div>
    </div>
  )
}
