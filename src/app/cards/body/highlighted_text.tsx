import { useCard } from '#app/state/entries/card_context.ts'
import { highlightMatches } from './highlight_matches.ts'
import { TextRun } from './text_run.tsx'

/** Text without formats, in which the searched words are highlighted. */
export function HighlightedText({ text }: { readonly text: string }) {
  const { foundWords = '' } = useCard()
  return highlightMatches([{ insert: text }], foundWords).map(({ insert, isFound }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text never change their order
    <TextRun key={index} text={String(insert)} isFound={isFound} />
  ))
}
