import { basename, parse } from 'node:path'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { readArchivedText, readPickedText } from '#core/import/archive/archived_file.ts'
import { deterministicIdAt } from '#core/import/deterministic_id.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { ExistingEntryFinder } from './existing_entry_finder.ts'
import { FilesByName } from './files_by_name.ts'
import { markdownToBody, toUnixLineBreaks } from './imported_body.ts'
import { type OwnExportEntry, parseOwnExport } from './own_export.ts'
import { extractMedias, parseOwnExportBody, withLivePhotoVideos } from './own_export_body.ts'

interface Text {
  /** Path of the text file within the archive, or the name of a picked text file. */
  readonly path: string
  readonly read: () => Promise<string>
}

const isAccepted = ({ path }: { readonly path: string }) => /\.(md|txt)$/.test(path)

export async function importFromMarkdownTxtFile(run: ImportRun): Promise<void> {
  const text = { path: basename(run.path), read: () => readPickedText(run.path) }
  if (isAccepted(text)) await addTexts(run, [text], new FilesByName([]))
  else run.logSkipped(S.logNotMarkdown(text.path))
}

export async function importFromMarkdownZip(run: ImportRun): Promise<void> {
  const files = await run.files()
  const texts = files
    .filter(isAccepted)
    .map((file) => ({ path: file.path, read: () => readArchivedText(file) }))
  if (texts.length === 0) run.logSkipped(S.logNoSuchFiles('.md, .txt'))
  await addTexts(run, texts, new FilesByName(files))
}

/** Imports each text file as an entry. A file that was exported by this app contains many entries, which are all restored. */
async function addTexts(run: ImportRun, texts: readonly Text[], files: FilesByName): Promise<void> {
  const exported: { readonly entry: OwnExportEntry; readonly id: string; readonly file: number }[] = []
  /** Media folders of exports by this app. A text file in them is an attachment of an entry, not an entry. */
  const mediaFolders = new Set<string>()
  const isInMediaFolder = ({ path }: Text) => /(^|\/)media\//.test(path)
  const inOrder = texts.toSorted((a, b) => Number(isInMediaFolder(a)) - Number(isInMediaFolder(b)))
  await run.add(
    inOrder,
    async ({ path, read }, file) => {
      if ([...mediaFolders].some((folder) => path.startsWith(folder))) return undefined
      const text = toUnixLineBreaks(await read())
      const entries = parseOwnExport(text)
      if (!entries) return toEntryOfNote(path, text, run)
      const ids = createIds(entries)
      for (const [index, entry] of entries.entries()) exported.push({ entry, id: ids[index] ?? '', file })
      mediaFolders.add(`${path.slice(0, path.lastIndexOf('/') + 1)}media/`)
      return undefined
    },
    ({ path }) => path,
  )
  const known = new ExistingEntryFinder(run.db)
  await run.add(exported, async ({ entry, id, file }) => {
    const own = { ...entry, ...parseOwnExportBody(entry.body, files) }
    return toEntry(own, files, await known.idOf({ ...own, id, file }))
  })
}

/**
 * Returns ids for exported entries that are the same at each import. Two entries of the same minute may have the same text, for
 * example an empty one with only a mood, so their ids are numbered.
 */
function createIds(entries: readonly OwnExportEntry[]): string[] {
  const counts = new Map<string, number>()
  return entries.map(({ time, body }) => {
    const content = `${time} ${body}`
    const count = counts.get(content) ?? 0
    counts.set(content, count + 1)
    return deterministicIdAt(time, `diary_${body}${count > 0 ? `_${count}` : ''}`)
  })
}

/**
 * Matches front matter, such as "tags: [sea]" between two lines of dashes. Without an empty line before the second one,
 * Markdown reads the last line as a heading.
 */
const frontMatter = /^(---\n(?:\w[\w-]*:.*\n|[ \t-].*\n)+)---\n/

/** Returns the entry for a text file that this app hasn't exported. If the file name is a date, it becomes the entry's date. */
function toEntryOfNote(path: string, text: string, run: ImportRun): ImportedEntry {
  const time = parseDateTime(parse(path).name)
  return {
    id: deterministicIdAt(time, `diary_${path}_${text}`),
    ...markdownToBody(text.replace(frontMatter, '$1\n---\n'), {
      onMissing: run.onMediaMissingIn(`${path}:`),
    }),
    time: time ?? now(),
  }
}

function toEntry(
  { body: _, comments, ...entry }: OwnExportEntry & ReturnType<typeof parseOwnExportBody>,
  files: FilesByName,
  id: string,
): ImportedEntry {
  return {
    id,
    ...entry,
    comments: comments.map(({ time, text, medias }) => ({
      id: deterministicIdAt(time, `comment_${id}_${text}`),
      time,
      comment: text,
      medias: withLivePhotoVideos(extractMedias(medias, files).medias),
    })),
  }
}
