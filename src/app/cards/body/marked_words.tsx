import { foundWordsProvider } from '#app/cards/cell_scope.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { markFound } from './found_words.ts'
import { WordsView } from './words_view.tsx'

/** Words without formats, among them those that somebody looks for. */
export function MarkedWords({ text }: { readonly text: string }) {
  const foundWords = useWatch(foundWordsProvider)
  return markFound([{ insert: text }], foundWords).map(({ insert, isFound }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change their places
    <WordsView key={index} text={String(insert)} isFound={isFound} />
  ))
}
