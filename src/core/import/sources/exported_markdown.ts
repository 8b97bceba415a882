import { readMediaLine, withoutFloatClears } from '#common/markdown/media_line.ts'
import { readTagLine, type TagPath } from '#common/markdown/tag_line.ts'
import { weathers } from '#common/records/entries/weather.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/vomo_emoji.ts'
import { texts } from '#common/texts/texts.ts'
import type { Millis } from '#common/time/millis.ts'

/** An entry as a Markdown export of the diary has it. */
export interface ExportedEntry {
  readonly time: Millis
  readonly mood: string
  readonly weather: string
  readonly location: string
  readonly tags: readonly TagPath[]
  /** With the lines of its media. */
  readonly body: string
  readonly comments: readonly { readonly time: Millis; readonly text: string; readonly medias: string }[]
}

/** A word in either language: the export may come from a person who has changed it since. */
const word = (key: 'year' | 'time' | 'mood' | 'weather' | 'location' | 'tags' | 'comment') =>
  `(?:${texts[key].en}|${texts[key].zh})`

const date = String.raw`(\d+)/(\d+)/(\d+)`
const clock = String.raw`(\d\d):(\d\d)`
/** Some editors put empty lines around them. What an entry itself ends with may be a heading too. */
const headings = String.raw`(?:^# \d+ ?${word('year')}.*\n+)?(?:^## \d+[/年]\d+月? *\n+)?(?:^### ${date} *\n+)?`
const entryStart = new RegExp(`${headings}^${word('time')}：\`${clock}\` ?`, 'gm')
const moodPicture = new RegExp(
  `^\`${word('mood')}\` ?\n(?:<img src="|!\\[[^\\]\n]*\\]\\()\\./mood/([^")\n]+)[^\n]*\n\n`,
)
const fact = (key: 'mood' | 'weather' | 'location') => new RegExp(`^\`${word(key)}: ([^\`]*)\` ?`)
const tagsLine = new RegExp(`^\\*\\*${word('tags')}\\*\\*: (.*)\n\n`)
const commentsStart = new RegExp(`^\\*\\*${word('comment')}\\*\\*\n+(?=> ${date} ${clock} *\n)`, 'gm')
const commentStart = new RegExp(`^> ${date} ${clock} *\n`, 'gm')

const moodPictures = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]

/** Nothing when the text is no export of the diary. */
export function readExportedMarkdown(text: string): ExportedEntry[] | undefined {
  const entries = piecesFrom(text, entryStart)
  const [first] = entries[0] ?? []
  // Before the first day there is nothing but the place for a list of all days.
  const isExport = first?.[1] !== undefined && /^\s*(?:\[toc\]\s*)?$/i.test(text.slice(0, first.index))
  if (!isExport) return undefined
  let day: readonly number[] = []
  return entries.map(([start, rest]) => {
    const [a, b, c, hour = 0, minute = 0] = start
      .slice(1)
      .map((part) => (part === undefined ? undefined : Number(part)))
    if (a !== undefined) day = [a, b ?? 0, c ?? 0]
    return entryOf(rest, timeOf(day, hour, minute))
  })
}

/** Each match with the text between it and the next one. */
function piecesFrom(text: string, pattern: RegExp): [RegExpExecArray, string][] {
  const starts = [...text.matchAll(pattern)] as RegExpExecArray[]
  return starts.map((start, index) => [
    start,
    text.slice(start.index + start[0].length, starts[index + 1]?.index),
  ])
}

function entryOf(text: string, time: Millis): ExportedEntry {
  let rest = withoutFloatClears(text)
  const take = (pattern: RegExp): string => {
    const [all = '', found = ''] = pattern.exec(rest) ?? []
    rest = rest.slice(all.length)
    return found
  }
  const picture = take(moodPicture)
  const mood =
    moodPictures.find((path) => picture !== '' && path.endsWith(`/${picture}`)) ?? take(fact('mood'))
  const weather = take(fact('weather'))
  const location = take(fact('location'))
  rest = rest.replace(/^\n+/, '')
  const tags = take(tagsLine)
  const comments = [...rest.matchAll(commentsStart)].at(-1)
  return {
    time,
    mood,
    location,
    body: rest.slice(0, comments?.index),
    weather: weathers.find((name) => Object.values(texts[name]).includes(weather as never)) ?? weather,
    tags: readTagLine(tags),
    comments: comments ? piecesFrom(rest.slice(comments.index), commentStart).map(commentOf) : [],
  }
}

function commentOf([start, rest]: readonly [RegExpExecArray, string]): ExportedEntry['comments'][number] {
  const [a = 0, b = 0, c = 0, hour = 0, minute = 0] = start.slice(1).map(Number)
  const lines = rest.split('\n')
  // Other versions of the diary quote only the first line of it.
  const text = lines
    .filter((line) => !readMediaLine(line))
    .join('\n')
    .replace(/^> ?/gm, '')
    .replace(/ {2}$/gm, '')
    .replace(/\\([!-/:-@[-`{-~])/g, '$1')
    .trimEnd()
  return { time: timeOf([a, b, c], hour, minute), text, medias: lines.filter(readMediaLine).join('\n') }
}

/** 3/5/2024 in English, 2024/3/5 in Chinese. */
function timeOf([a = 0, b = 0, c = 0]: readonly number[], hour: number, minute: number): Millis {
  const [year, month, day] = a > 31 ? [a, b, c] : [c, a, b]
  const time = new Date(2000, 0)
  time.setFullYear(year, month - 1, day)
  return time.setHours(hour, minute) as Millis
}
