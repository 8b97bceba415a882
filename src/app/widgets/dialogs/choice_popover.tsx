import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from './choice_popover.module.css'

interface Choice<Value> {
  readonly text: string
  readonly value: Value
}

/**
 * Shows a few choices in a popover at a button. Resolves with the chosen value, or with null if the user closes the popover.
 */
export function showChoicePopover<Value>(
  anchor: HTMLElement,
  tag: string,
  choices: readonly Choice<Value>[],
): Promise<Value | null> {
  const rows = choices.map(({ text, value }) => (
    <button key={text} type="button" onClick={() => NavigationHelper.dismissTopDialog(tag, value)}>
      {text}
    </button>
  ))
  return NavigationHelper.showAttached<Value>(anchor, <div className={styles.choices}>{rows}</div>, { tag })
}
