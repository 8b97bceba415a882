import { foundWordsProvider } from '#app/cards/cell_scope.ts'
import text from '#app/editor/entry_text.module.css'
import { useWatch } from '#app/providers/provider_scope.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { type BodyLine, shownLines } from './body_lines.ts'
import styles from './card_body.module.css'
import { EmbedView } from './embed_view.tsx'
import { markFound } from './found_words.ts'
import { TickBox } from './tick_box.tsx'
import { WordsView } from './words_view.tsx'

interface Props {
  readonly body: string
  readonly medias: readonly DiaryMedia[]
  /** Without it the boxes of things to do only tell. */
  readonly onTick?: ((line: BodyLine) => void) | undefined
}

/** An entry's body with all its formats, to be read. */
export function CardBody({ body, medias, onTick }: Props) {
  const foundWords = useWatch(foundWordsProvider)
  return (
    <div className={`${text.text} ${styles.body}`}>
      {shownLines(body).map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a letter more in a long text draws one line anew, not all below it
        <p key={at} dir="auto" {...dataOf(line)}>
          {isToDo(line) && onTick && <TickBox line={line} onTick={onTick} />}
          {markFound(line.inserts, foundWords).map(({ insert, attributes, isFound }, index) => {
            // The pieces of a line never change their places: another body is drawn anew.
            const key = index
            if (typeof insert !== 'string') {
              return <EmbedView key={key} embed={insert} attributes={attributes} medias={medias} />
            }
            return <WordsView key={key} text={insert} look={attributes} isFound={isFound} />
          })}
          {line.inserts.length === 0 && <br />}
        </p>
      ))}
    </div>
  )
}

/** What the looks of a line go by. */
const shown = ['header', 'list', 'blockquote', 'align', 'indent']

function dataOf({ format }: BodyLine): Readonly<Record<string, string>> {
  const known = shown.filter((name) => format[name])
  return Object.fromEntries(known.map((name) => [`data-${name}`, String(format[name])]))
}

const isToDo = ({ format: { list } }: BodyLine) => list === 'checked' || list === 'unchecked'
