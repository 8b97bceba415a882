import { readFile } from 'node:fs/promises'
import { basename, parse } from 'node:path'
import { now } from '#common/time/clock.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { decoded, readText } from '#core/import/archive/archived_file.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { importedId } from '#core/import/imported_id.ts'
import { markdownBody } from './imported_body.ts'

const isAccepted = (path: string) => /\.(md|txt)$/.test(path)

export async function importFromMarkdownTxtFile(run: ImportRun): Promise<void> {
  if (!isAccepted(run.path)) return run.leaveOut(`不是 .md 或 .txt 文件: ${basename(run.path)}`)
  await run.add([run.path], async (path) => entryOf(basename(path), decoded(await readFile(path))))
}

export async function importFromMarkdownZip(run: ImportRun): Promise<void> {
  const texts = (await run.files()).filter(({ path }) => isAccepted(path))
  await run.add(texts, async (file) => entryOf(file.path, await readText(file)))
}

/** One entry for each text. Where its name is a date, that is the entry's. */
function entryOf(path: string, text: string): ImportedEntry {
  const time = readDateTime(parse(path).name)
  return {
    id: importedId(time ?? 0, `diary_${path}_${text}`),
    ...{ ...markdownBody(text), time: time ?? now() },
  }
}
