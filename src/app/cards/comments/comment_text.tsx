import { markFound } from '#app/cards/body/found_words.ts'
import { WordsView } from '#app/cards/body/words_view.tsx'
import { foundWordsProvider } from '#app/cards/cell_scope.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import styles from './comment_text.module.css'

export function CommentText({ text }: { readonly text: string }) {
  const foundWords = useWatch(foundWordsProvider)
  if (text === '') return null
  return (
    <p className={styles.text}>
      <span>
        {markFound([{ insert: text }], foundWords).map(({ insert, isFound }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change their places
          <WordsView key={index} text={String(insert)} isFound={isFound} />
        ))}
      </span>
    </p>
  )
}
