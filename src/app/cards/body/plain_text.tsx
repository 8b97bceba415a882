import styles from '#app/editor/entry_text.module.css'
import { HighlightedText } from './highlighted_text.tsx'

/** Number of characters that are rendered at most. No card has room for more. */
const maxLength = 1000

/** Renders the beginning of an entry without its formats. */
export function PlainText({ text }: { readonly text: string }) {
  return (
    <p dir="auto" className={styles.text}>
      <HighlightedText text={text.slice(0, maxLength)} />
    </p>
  )
}
