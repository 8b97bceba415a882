import { AppException } from '#common/errors/app_exception.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { type ArchivedFile, readText } from '#core/import/archive/archived_file.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'
import { importedId } from '#core/import/imported_id.ts'
import { FilesByName } from './files_by_name.ts'
import { markdownBody } from './imported_body.ts'
import { elementsOf, membersOf, parsePiece } from './json_pieces.ts'
import { valuesOf } from './json_values.ts'

/** Journals lie at the archive's top, and their photos in a folder beside them, named by their digests. */
export async function importFromDayOne(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isPhoto = ({ path }: ArchivedFile) => /^[^/]*photos\//.test(path)
  const photos = new FilesByName(files.filter(isPhoto))
  const journals = files.filter(({ path }) => !path.includes('/') && path.endsWith('json'))
  // Whoever packs an unpacked export again often packs the folder around it.
  if (journals.length === 0) run.leaveOut('压缩包顶层没有 .json 文件')
  await run.eachOf(journals, async (journal) => {
    const entries = elementsOf(membersOf(await readText(journal))?.get('entries') ?? '')
    if (!entries) throw new AppException('A journal without entries', 'errorNotThisExport')
    await run.add(entries, (entry) => entryOf(parsePiece(entry), photos, run))
  })
}

function entryOf(record: unknown, photos: FilesByName, run: ImportRun): ImportedEntry {
  const { text, texts, list } = valuesOf(record)
  const time = readDateTime(text('creationDate'))
  if (time === null) throw new AppException(`No date: ${text('creationDate')}`, 'errorNotReadable')
  const inText = new Map<string, string>()
  const medias = list('photos').map((photo, position): ImportedMedia => {
    const { text } = valuesOf(photo)
    // One that lay only in the cloud when the diary was exported has no digest.
    const name = `${text('md5') || text('identifier')}.${text('type')}`
    inText.set(`dayone-moment://${text('identifier')}`, name)
    return { name, mediaType: 'image', position, file: photos.findLike(name) }
  })
  const words = text('text')
  // Films and sounds stay in the other diary, and so does a photo that the entry has lost.
  const onLost = run.lostInText(text('creationDate'))
  const body =
    words === '' ? { event: '', wordCount: 0, medias } : markdownBody(words, { medias, inText, onLost })
  return {
    id: text('uuid') || importedId(time, `dayOne_${words}`),
    ...body,
    ...{ time, createTime: time, changeTime: readDateTime(text('modifiedDate')) ?? time },
    ...{ tags: texts('tags'), imageCount: medias.length },
  }
}
