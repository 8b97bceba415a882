import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from './choice_popover.module.css'

interface Choice<Value> {
  readonly text: string
  readonly value: Value
}

/** Asks beside a button which of a few things the tap means. Null when the person meant none of them. */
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
