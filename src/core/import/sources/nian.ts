import { AppException } from '#common/errors/error_with_reason.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { type ArchivedFile, readArchivedText } from '#core/import/archive/archived_file.ts'
import { deterministicIdAt } from '#core/import/deterministic_id.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { FilesByName } from './files_by_name.ts'
import { plainTextToBody, toUnixLineBreaks } from './imported_body.ts'

interface Reply {
  /** Date and author of the reply, in one text. */
  readonly header: string
  readonly lines: string[]
}

interface NianEntry {
  date?: string
  tags: readonly string[]
  readonly lines: string[]
  readonly images: string[]
  readonly replies: Reply[]
}

const newEntry = (): NianEntry => ({ tags: [], lines: [], images: [], replies: [] })

/** Imports text files with many entries each. The pictures of an entry may be in any folder of the archive. */
export async function importFromNian(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isText = ({ path }: ArchivedFile) => path.endsWith('.md') && `/${path}`.includes('/export_')
  const pictures = new FilesByName(
    files.filter((file) => !isText(file) && `/${file.path}`.includes('/step_')),
  )
  const texts = files.filter(isText)
  if (texts.length === 0) run.logSkipped(S.logNoSuchFiles('export_….md'))
  await run.forEachFile(texts, async (file) => {
    await run.add(parseNian(await readArchivedText(file)), (entry) => toEntry(entry, pictures, run))
  })
}

function toEntry(nian: NianEntry, files: FilesByName, run: ImportRun): ImportedEntry {
  const { date, tags, lines, images, replies } = nian
  const time = date === undefined ? (0 as Instant) : parseDate(date)
  if (time === null) throw new AppException(`No date: ${date}`, 'errorNotReadable')
  const content = lines.join('\n').trim()
  const id = deterministicIdAt(time, `diary_${content}`)
  return {
    id,
    isIdFromText: true,
    ...plainTextToBody(content),
    time,
    createTime: time,
    tags,
    imageCount: images.length,
    medias: files.pictures(images),
    comments: replies.flatMap(({ header, lines }) => {
      const comment = lines.join('\n').trim()
      if (comment === '') return []
      const written = parseDate(/^[\d.-]+ [\d:]+/.exec(header)?.[0] ?? '')
      if (written === null) run.log(S.logUnreadableTime(String(header)))
      // A comment without a readable date gets the date of its entry, so that its text isn't lost.
      const commentTime = written ?? time
      return [{ id: deterministicIdAt(commentTime, `comment_${id}_${comment}`), comment, time: commentTime }]
    }),
  }
}

/**
 * Reads a date such as 2019.05.20 12:34:56. If the year is missing, the current year is used, or the previous one if the date
 * would be in the future.
 */
function parseDate(text: string): Instant | null {
  const date = text.trim().replaceAll('.', '-')
  if (/^\d{4}/.test(date)) return parseDateTime(date)
  const year = new Date(now()).getUTCFullYear()
  const time = parseDateTime(`${year}-${date}`)
  // A date up to a day ahead doesn't count as a future date, because it may come from another time zone.
  return time !== null && time > now() + aDay ? parseDateTime(`${year - 1}-${date}`) : time
}

/**
 * Reads the entries of a text file. The preamble and each entry end with a line of asterisks. Text after the last such line is
 * ignored.
 */
function parseNian(text: string): NianEntry[] {
  const entries: NianEntry[] = []
  const rows = toUnixLineBreaks(text).split('\n')
  let entry = newEntry()
  /** The lines of the entry or the reply to which the next line of text belongs. Undefined while lines are ignored. */
  let target: string[] | undefined = entry.lines
  for (const row of rows.slice(rows.findIndex((line) => line.trim() === '***') + 1 || rows.length)) {
    if (row.startsWith('>') && entry.date === undefined) {
      entry.date = row.slice(1, 20)
      // Text above the date doesn't belong to the entry. It is only kept if the entry has no date.
      entry.lines.length = 0
      target = entry.lines
    } else if (row.startsWith('![](./')) entry.images.push(row.trim().slice(6, -1))
    else if (row.startsWith('回应于:')) {
      target = []
      entry.replies.push({ header: row.slice(4).trim(), lines: target })
    } else if (row.startsWith('标签:[')) {
      entry.tags = row.trim().slice(4, -1).split(',')
      target = undefined
    } else if (row.startsWith('***')) {
      entries.push(entry)
      entry = newEntry()
      target = entry.lines
    } else target?.push(row)
  }
  return entries
}
