import { useContext } from 'react'
import text from '#app/editor/entry_text.module.css'
import { CardContext } from '#app/state/entries/card_context.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { type BodyLine, shownLines } from './body_lines.ts'
import styles from './card_body.module.css'
import { LineView } from './line_view.tsx'

interface Props {
  readonly body: string
  readonly medias: readonly DiaryMedia[]
  /** Without it the boxes of things to do only tell. */
  readonly onTick?: ((line: BodyLine) => void) | undefined
}

/** An entry's body with all its formats, to be read. */
export function CardBody({ body, medias, onTick }: Props) {
  // A template is read by itself, on no card.
  const foundWords = useContext(CardContext)?.foundWords ?? ''
  return (
    <div className={`${text.text} ${styles.body}`}>
      {shownLines(body).map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: with another key each line below a new letter would be made anew
        <LineView key={at} line={line} medias={medias} foundWords={foundWords} onTick={onTick} />
      ))}
    </div>
  )
}
