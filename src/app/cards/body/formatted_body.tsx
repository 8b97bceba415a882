import { useContext } from 'react'
import text from '#app/editor/entry_text.module.css'
import { CardContext } from '#app/state/entries/card_context.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { BodyLineView } from './body_line_view.tsx'
import { type BodyLine, linesWithoutBlankEnd } from './body_lines.ts'
import styles from './formatted_body.module.css'

interface Props {
  readonly body: string
  readonly medias: readonly DiaryMedia[]
  /** Called when the user taps the checkbox of a to-do item. Without it the checkboxes can't be changed. */
  readonly onTick?: ((line: BodyLine) => void) | undefined
}

/** Renders an entry's body with all its formats, for reading. */
export function FormattedBody({ body, medias, onTick }: Props) {
  // Searched words are only highlighted on cards. A template's text is shown without a card.
  const foundWords = useContext(CardContext)?.foundWords ?? ''
  return (
    <div className={`${text.text} ${styles.body}`}>
      {linesWithoutBlankEnd(body).map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: with other keys a new letter would recreate all lines below it
        <BodyLineView key={at} line={line} medias={medias} foundWords={foundWords} onTick={onTick} />
      ))}
    </div>
  )
}
