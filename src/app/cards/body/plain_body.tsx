import styles from '#app/editor/entry_text.module.css'
import { markFound } from './found_words.ts'
import { WordsView } from './words_view.tsx'

interface Props {
  readonly text: string
  readonly foundWords?: string
}

/** An entry's words without their formats. */
export function PlainBody({ text, foundWords = '' }: Props) {
  return (
    <p className={styles.text}>
      {markFound([{ insert: text }], foundWords).map(({ insert, isFound }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change their places
        <WordsView key={index} text={String(insert)} isFound={isFound} />
      ))}
    </p>
  )
}
