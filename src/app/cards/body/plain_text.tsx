import styles from '#app/editor/entry_text.module.css'
import { MarkedWords } from './marked_words.tsx'

/** No card has room for more. */
const longest = 1000

/** The beginning of an entry without its formats. */
export function PlainText({ text }: { readonly text: string }) {
  return (
    <p dir="auto" className={styles.text}>
      <MarkedWords text={text.slice(0, longest)} />
    </p>
  )
}
