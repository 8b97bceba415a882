import { readMediaLine, removeFloatClears } from '#common/markdown/media_line.ts'
import { readTagLine, type TagPath } from '#common/markdown/tag_line.ts'
import { weathers } from '#common/records/entries/weather.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { allTexts } from '#common/texts/all_texts.ts'
import type { Instant } from '#common/time/instant.ts'

/** An entry in a Markdown export of this app. */
export interface OwnExportEntry {
  readonly time: Instant
  readonly mood: string
  readonly weather: string
  readonly location: string
  readonly tags: readonly TagPath[]
  /** Markdown text of the entry, including the lines that show media. */
  readonly body: string
  readonly comments: readonly { readonly time: Instant; readonly text: string; readonly medias: string }[]
}

/**
 * Returns a pattern for a word of the export in English and Chinese, since the user may have changed the language after the
 * export.
 */
const wordPattern = (key: 'year' | 'time' | 'mood' | 'weather' | 'location' | 'tags' | 'comment') =>
  `(?:${allTexts[key].en}|${allTexts[key].zh})`

const date = String.raw`(\d+)/(\d+)/(\d+)`
const clock = String.raw`(\d\d):(\d\d)`
/**
 * Matches the headings for year, month and day before an entry. Some editors add empty lines around them. Any other heading
 * belongs to the end of the previous entry's text.
 */
const headings = String.raw`(?:^# \d+ ?${wordPattern('year')}.*\n+)?(?:^## \d+[/年]\d+月? *\n+)?(?:^### ${date} *\n+)?`
const entryStart = new RegExp(`${headings}^${wordPattern('time')}：\`${clock}\` ?`, 'gm')
const moodPicture = new RegExp(
  `^\`${wordPattern('mood')}\` ?\n(?:<img src="|!\\[[^\\]\n]*\\]\\()\\./mood/([^")\n]+)[")][^\n]*\n\n`,
)
const factPattern = (key: 'mood' | 'weather' | 'location') =>
  new RegExp(`^\`${wordPattern(key)}: ([^\`]*)\` ?`)
const tagsLine = new RegExp(`^\\*\\*${wordPattern('tags')}\\*\\*: (.*)\n\n`)
const commentsStart = new RegExp(`^\\*\\*${wordPattern('comment')}\\*\\*\n+(?=> ${date} ${clock} *\n)`, 'gm')
const commentStart = new RegExp(`^> ${date} ${clock} *\n`, 'gm')

const moodPictures = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]

/** Returns the entries in a text, or undefined if the text isn't an export of this app. */
export function parseOwnExport(text: string): OwnExportEntry[] | undefined {
  const entries = splitAt(text, entryStart)
  const [first] = entries[0] ?? []
  // An export contains nothing before its first day except a marker for the table of contents.
  const isExport = first?.[1] !== undefined && /^\s*(?:\[toc\]\s*)?$/i.test(text.slice(0, first.index))
  if (!isExport) return undefined
  let day: readonly number[] = []
  return entries.map(([start, rest]) => {
    const [a, b, c, hour = 0, minute = 0] = start
      .slice(1)
      .map((part) => (part === undefined ? undefined : Number(part)))
    if (a !== undefined) day = [a, b ?? 0, c ?? 0]
    return parseEntry(rest, toTime(day, hour, minute))
  })
}

/** Returns each match of a pattern, together with the text between this match and the next one. */
function splitAt(text: string, pattern: RegExp): [RegExpExecArray, string][] {
  const starts = [...text.matchAll(pattern)] as RegExpExecArray[]
  return starts.map((start, index) => [
    start,
    text.slice(start.index + start[0].length, starts[index + 1]?.index),
  ])
}

function parseEntry(text: string, time: Instant): OwnExportEntry {
  let rest = removeFloatClears(text)
  const takeMatch = (pattern: RegExp): string => {
    const [all = '', found = ''] = pattern.exec(rest) ?? []
    rest = rest.slice(all.length)
    return found
  }
  const picture = takeMatch(moodPicture)
  const mood =
    moodPictures.find((path) => picture !== '' && path.endsWith(`/${picture}`)) ??
    takeMatch(factPattern('mood'))
  const weather = takeMatch(factPattern('weather'))
  const location = takeMatch(factPattern('location'))
  rest = rest.replace(/^\n+/, '')
  const tags = takeMatch(tagsLine)
  const comments = [...rest.matchAll(commentsStart)].at(-1)
  return {
    time,
    mood,
    location,
    body: rest.slice(0, comments?.index),
    weather: weathers.find((name) => Object.values(allTexts[name]).includes(weather as never)) ?? weather,
    tags: readTagLine(tags),
    comments: comments ? splitAt(rest.slice(comments.index), commentStart).map(parseComment) : [],
  }
}

function parseComment([start, rest]: readonly [RegExpExecArray, string]): OwnExportEntry['comments'][number] {
  const [a = 0, b = 0, c = 0, hour = 0, minute = 0] = start.slice(1).map(Number)
  const lines = rest.split('\n')
  // Some versions of this app write the quotation mark ">" only before the first line of a comment, so the other lines may lack
  // it.
  const text = lines
    .filter((line) => !readMediaLine(line))
    .join('\n')
    .replace(/^> ?/gm, '')
    .replace(/ {2}$/gm, '')
    .replace(/\\([!-/:-@[-`{-~])/g, '$1')
    .trimEnd()
  return { time: toTime([a, b, c], hour, minute), text, medias: lines.filter(readMediaLine).join('\n') }
}

/**
 * Returns a time from an exported date, hour and minute. The date is 3/5/2024 in an English and 2024/3/5 in a Chinese export.
 */
function toTime([a = 0, b = 0, c = 0]: readonly number[], hour: number, minute: number): Instant {
  const [year, month, day] = a > 31 ? [a, b, c] : [c, a, b]
  const time = new Date(2000, 0)
  time.setFullYear(year, month - 1, day)
  return time.setHours(hour, minute) as Instant
}
