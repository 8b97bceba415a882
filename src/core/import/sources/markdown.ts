import { basename, parse } from 'node:path'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { readPicked, readText } from '#core/import/archive/archived_file.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { importedIdAt } from '#core/import/imported_id.ts'
import { exportedBody, mediasIn, withLivePhotoVideos } from './exported_body.ts'
import { type ExportedEntry, readExportedMarkdown } from './exported_markdown.ts'
import { FilesByName } from './files_by_name.ts'
import { markdownBody, unixLines } from './imported_body.ts'
import { KnownEntries } from './known_entries.ts'

interface Text {
  /** Its way within the archive, or its name alone. */
  readonly path: string
  readonly read: () => Promise<string>
}

const isAccepted = ({ path }: { readonly path: string }) => /\.(md|txt)$/.test(path)

export async function importFromMarkdownTxtFile(run: ImportRun): Promise<void> {
  const text = { path: basename(run.path), read: () => readPicked(run.path) }
  if (isAccepted(text)) await addTexts(run, [text], new FilesByName([]))
  else run.leaveOut(S.logNotMarkdown(text.path))
}

export async function importFromMarkdownZip(run: ImportRun): Promise<void> {
  const files = await run.files()
  const texts = files.filter(isAccepted).map((file) => ({ path: file.path, read: () => readText(file) }))
  if (texts.length === 0) run.leaveOut(S.logNoSuchFiles('.md, .txt'))
  await addTexts(run, texts, new FilesByName(files))
}

/** Each text is an entry; but an export of the diary itself, which holds many, comes back as they were. */
async function addTexts(run: ImportRun, texts: readonly Text[], files: FilesByName): Promise<void> {
  const exported: { readonly entry: ExportedEntry; readonly id: string; readonly file: number }[] = []
  /** Folders of exports. A text in them was attached to an entry, and is none itself. */
  const mediaFolders = new Set<string>()
  const isInMedias = ({ path }: Text) => /(^|\/)media\//.test(path)
  const inOrder = texts.toSorted((a, b) => Number(isInMedias(a)) - Number(isInMedias(b)))
  await run.add(
    inOrder,
    async ({ path, read }, file) => {
      if ([...mediaFolders].some((folder) => path.startsWith(folder))) return undefined
      const text = unixLines(await read())
      const entries = readExportedMarkdown(text)
      if (!entries) return noteOf(path, text, run)
      const ids = idsOf(entries)
      for (const [index, entry] of entries.entries()) exported.push({ entry, id: ids[index] ?? '', file })
      mediaFolders.add(`${path.slice(0, path.lastIndexOf('/') + 1)}media/`)
      return undefined
    },
    ({ path }) => path,
  )
  const known = new KnownEntries(run.db)
  await run.add(exported, async ({ entry, id, file }) => {
    const own = { ...entry, ...exportedBody(entry.body, files) }
    return entryOf(own, files, await known.idOf({ ...own, id, file }))
  })
}

/** The same whenever the text comes again. Two entries of a minute may say the same, as moods without words do. */
function idsOf(entries: readonly ExportedEntry[]): string[] {
  const counts = new Map<string, number>()
  return entries.map(({ time, body }) => {
    const told = `${time} ${body}`
    const count = counts.get(told) ?? 0
    counts.set(told, count + 1)
    return importedIdAt(time, `diary_${body}${count > 0 ? `_${count}` : ''}`)
  })
}

/** What many programs put before a text, as "tags: [sea]". The dashes below it would make a heading of its last line. */
const frontMatter = /^(---\n(?:[\w-]+:.*\n|[ \t-].*\n)+)---\n/

/** Where its name is a date, that is the entry's. */
function noteOf(path: string, text: string, run: ImportRun): ImportedEntry {
  const time = readDateTime(parse(path).name)
  return {
    id: importedIdAt(time, `diary_${path}_${text}`),
    ...markdownBody(text.replace(frontMatter, '$1\n---\n'), { onLost: run.lostInText(`${path}:`) }),
    time: time ?? now(),
  }
}

function entryOf(
  { body: _, comments, ...entry }: ExportedEntry & ReturnType<typeof exportedBody>,
  files: FilesByName,
  id: string,
): ImportedEntry {
  return {
    id,
    ...entry,
    comments: comments.map(({ time, text, medias }) => ({
      id: importedIdAt(time, `comment_${id}_${text}`),
      time,
      comment: text,
      medias: withLivePhotoVideos(mediasIn(medias, files).medias),
    })),
  }
}
