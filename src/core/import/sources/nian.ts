import { AppException } from '#common/errors/app_exception.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { type ArchivedFile, readText } from '#core/import/archive/archived_file.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { importedIdAt } from '#core/import/imported_id.ts'
import { FilesByName } from './files_by_name.ts'
import { plainBody, unixLines } from './imported_body.ts'

interface Reply {
  /** Its date, and whose it is. */
  readonly header: string
  readonly lines: string[]
}

interface Nian {
  date?: string
  tags: readonly string[]
  readonly lines: string[]
  readonly images: string[]
  readonly replies: Reply[]
}

const newNian = (): Nian => ({ tags: [], lines: [], images: [], replies: [] })

/** Texts of many entries each, and the pictures that they link to, in whatever folders the person put them. */
export async function importFromNian(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isText = ({ path }: ArchivedFile) => path.endsWith('.md') && `/${path}`.includes('/export_')
  const pictures = new FilesByName(
    files.filter((file) => !isText(file) && `/${file.path}`.includes('/step_')),
  )
  const texts = files.filter(isText)
  if (texts.length === 0) run.leaveOut(S.logNoSuchFiles('export_….md'))
  await run.eachOf(texts, async (file) => {
    await run.add(parseNian(await readText(file)), (entry) => entryOf(entry, pictures, run))
  })
}

function entryOf(nian: Nian, files: FilesByName, run: ImportRun): ImportedEntry {
  const { date, tags, lines, images, replies } = nian
  const time = date === undefined ? (0 as Millis) : dateOf(date)
  if (time === null) throw new AppException(`No date: ${date}`, 'errorNotReadable')
  const content = lines.join('\n').trim()
  const id = importedIdAt(time, `diary_${content}`)
  return {
    id,
    hasOwnId: true,
    ...plainBody(content),
    time,
    createTime: time,
    tags,
    imageCount: images.length,
    medias: files.pictures(images),
    comments: replies.flatMap(({ header, lines }) => {
      const comment = lines.join('\n').trim()
      if (comment === '') return []
      const said = dateOf(/^[\d.-]+ [\d:]+/.exec(header)?.[0] ?? '')
      if (said === null) run.say(S.logUnreadableTime(String(header)))
      // Its words and the entry are worth more than its minute.
      const when = said ?? time
      return [{ id: importedIdAt(when, `comment_${id}_${comment}`), comment, time: when }]
    }),
  }
}

/** 2019.05.20 12:34:56, or without its year in the year of the export. */
function dateOf(text: string): Millis | null {
  const date = text.trim().replaceAll('.', '-')
  const year = new Date(now()).getUTCFullYear()
  return readDateTime(/^\d{4}/.test(date) ? date : `${year}-${date}`)
}

/** An entry ends with a line of stars, and so does the preamble. What follows the last one is no entry. */
export function parseNian(text: string): Nian[] {
  const entries: Nian[] = []
  const rows = unixLines(text).split('\n')
  let entry = newNian()
  /** Where words go at the moment. */
  let open: string[] | undefined = entry.lines
  for (const row of rows.slice(rows.findIndex((line) => line.trim() === '***') + 1 || rows.length)) {
    if (row.startsWith('>') && entry.date === undefined) {
      entry.date = row.slice(1, 20)
      // What stands above it is none of its words. An entry without a date has no others.
      entry.lines.length = 0
      open = entry.lines
    } else if (row.startsWith('![](./')) entry.images.push(row.trim().slice(6, -1))
    else if (row.startsWith('回应于:')) {
      open = []
      entry.replies.push({ header: row.slice(4).trim(), lines: open })
    } else if (row.startsWith('标签:[')) {
      entry.tags = row.trim().slice(4, -1).split(',')
      open = undefined
    } else if (row.startsWith('***')) {
      entries.push(entry)
      entry = newNian()
      open = entry.lines
    } else open?.push(row)
  }
  return entries
}
