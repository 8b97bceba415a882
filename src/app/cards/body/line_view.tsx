import { memo } from 'react'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { BodyLine } from './body_lines.ts'
import { Checkbox } from './checkbox.tsx'
import { EmbedView } from './embed_view.tsx'
import { highlightMatches } from './highlight_matches.ts'
import { TextRun } from './text_run.tsx'

interface Props {
  readonly line: BodyLine
  readonly medias: readonly DiaryMedia[]
  readonly foundWords: string
  readonly onTick: ((line: BodyLine) => void) | undefined
}

/** A letter more in a long text draws one line anew, and not thousands. */
export const LineView = memo(
  ({ line, medias, foundWords, onTick }: Props) => (
    <p dir="auto" {...dataOf(line)}>
      {isToDo(line) && onTick && <Checkbox line={line} onTick={onTick} />}
      {highlightMatches(line.inserts, foundWords).map(({ insert, attributes, isFound }, index) => {
        // The pieces of a line have nothing to be known by but their places.
        const key = index
        if (typeof insert !== 'string') {
          return <EmbedView key={key} embed={insert} attributes={attributes} medias={medias} />
        }
        return <TextRun key={key} text={insert} look={attributes} isFound={isFound} />
      })}
      {line.inserts.length === 0 && <br />}
    </p>
  ),
  isDrawnAlike,
)

function isDrawnAlike(before: Props, next: Props): boolean {
  const { inserts, format, end } = next.line
  const hasEmbeds = inserts.some(({ insert }) => typeof insert !== 'string')
  return (
    before.foundWords === next.foundWords &&
    isDeepEqual(before.line.inserts, inserts) &&
    isDeepEqual(before.line.format, format) &&
    (!hasEmbeds || before.medias === next.medias) &&
    (!isToDo(next.line) || (before.onTick === next.onTick && before.line.end === end))
  )
}

/** What the looks of a line go by. */
const shown = ['header', 'list', 'blockquote', 'code-block', 'align', 'indent']

function dataOf({ format }: BodyLine): Readonly<Record<string, string>> {
  const known = shown.filter((name) => format[name])
  return Object.fromEntries(known.map((name) => [`data-${name}`, String(format[name])]))
}

const isToDo = ({ format: { list } }: BodyLine) => list === 'checked' || list === 'unchecked'
