import styles from '#app/editor/entry_text.module.css'
import { MarkedWords } from './marked_words.tsx'

/** An entry's words without their formats. */
export function PlainText({ text }: { readonly text: string }) {
  return (
    <p dir="auto" className={styles.text}>
      <MarkedWords text={text} />
    </p>
  )
}
