import { memo } from 'react'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { BodyLine } from './body_lines.ts'
import { CheckboxTapArea } from './checkbox_tap_area.tsx'
import { EmbedView } from './embed_view.tsx'
import { highlightMatches } from './highlight_matches.ts'
import { TextRun } from './text_run.tsx'

interface Props {
  readonly line: BodyLine
  readonly medias: readonly DiaryMedia[]
  readonly foundWords: string
  readonly onTick: ((line: BodyLine) => void) | undefined
}

/** Memoized: when one letter changes in a long text, only one of thousands of lines is rendered again. */
export const BodyLineView = memo(
  ({ line, medias, foundWords, onTick }: Props) => (
    <p dir="auto" {...dataAttributesOf(line)}>
      {isToDo(line) && onTick && <CheckboxTapArea line={line} onTick={onTick} />}
      {highlightMatches(line.inserts, foundWords).map(({ insert, attributes, isFound }, index) => {
        // The parts of a line have no ids, so their positions are their React keys.
        const key = index
        if (typeof insert !== 'string') {
          return <EmbedView key={key} embed={insert} attributes={attributes} medias={medias} />
        }
        return <TextRun key={key} text={insert} formats={attributes} isFound={isFound} />
      })}
      {line.inserts.length === 0 && <br />}
    </p>
  ),
  hasSameResult,
)

function hasSameResult(previous: Props, next: Props): boolean {
  const { inserts, format, end } = next.line
  const hasEmbeds = inserts.some(({ insert }) => typeof insert !== 'string')
  return (
    previous.foundWords === next.foundWords &&
    isDeepEqual(previous.line.inserts, inserts) &&
    isDeepEqual(previous.line.format, format) &&
    (!hasEmbeds || previous.medias === next.medias) &&
    (!isToDo(next.line) || (previous.onTick === next.onTick && previous.line.end === end))
  )
}

/** Line formats that CSS rules depend on. */
const styledFormats = ['header', 'list', 'blockquote', 'code-block', 'align', 'indent']

function dataAttributesOf({ format }: BodyLine): Readonly<Record<string, string>> {
  const lineFormats = styledFormats.filter((name) => format[name])
  return Object.fromEntries(lineFormats.map((name) => [`data-${name}`, String(format[name])]))
}

const isToDo = ({ format: { list } }: BodyLine) => list === 'checked' || list === 'unchecked'
