import styles from '#app/editor/entry_text.module.css'
import { HighlightedText } from './highlighted_text.tsx'

/** No card has room for more. */
const longest = 1000

/** The beginning of an entry without its formats. */
export function PlainText({ text }: { readonly text: string }) {
  return (
    <p dir="auto" className={styles.text}>
      <HighlightedText text={text.slice(0, longest)} />
    </p>
  )
}
