import { useCard } from '#app/state/entries/card_place.ts'
import { markFound } from './found_words.ts'
import { WordsView } from './words_view.tsx'

/** Words without formats, among them those that somebody looks for. */
export function MarkedWords({ text }: { readonly text: string }) {
  const { foundWords = '' } = useCard()
  return markFound([{ insert: text }], foundWords).map(({ insert, isFound }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change their places
    <WordsView key={index} text={String(insert)} isFound={isFound} />
  ))
}
