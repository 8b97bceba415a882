import { AppException } from '#common/errors/app_exception.ts'
import { S } from '#common/texts/s.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { type ArchivedFile, readText } from '#core/import/archive/archived_file.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'
import { importedId } from '#core/import/imported_id.ts'
import { FilesByName } from './files_by_name.ts'
import { markdownBody } from './imported_body.ts'
import { JsonRecord } from './json_record.ts'
import { parsePiece, splitJsonArray, splitJsonObject } from './split_json.ts'

/** Journals lie at the archive's top, and their photos in a folder beside them, named by their digests. */
export async function importFromDayOne(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isPhoto = ({ path }: ArchivedFile) => /^[^/]*photos\//.test(path)
  const photos = new FilesByName(files.filter(isPhoto))
  const journals = files.filter(({ path }) => !path.includes('/') && path.endsWith('json'))
  // Whoever packs an unpacked export again often packs the folder around it.
  if (journals.length === 0) run.leaveOut(S.logNoSuchFiles('.json'))
  await run.eachOf(journals, async (journal) => {
    const entries = splitJsonArray(splitJsonObject(await readText(journal))?.get('entries') ?? '')
    if (!entries) throw new AppException('A journal without entries', 'errorNotThisExport')
    await run.add(entries, (entry) => entryOf(parsePiece(entry), photos, run))
  })
}

function entryOf(record: unknown, files: FilesByName, run: ImportRun): ImportedEntry {
  const entry = new JsonRecord(record)
  const written = entry.text('creationDate')
  const time = readDateTime(written)
  if (time === null) throw new AppException(`No date: ${written}`, 'errorNotReadable')
  const photos = entry.list('photos').map((photo) => new JsonRecord(photo))
  const medias = photos.map((photo, position): ImportedMedia => {
    const name = fileNameOf(photo)
    return { name, mediaType: 'image', position, file: files.findLike(name) }
  })
  const shownAt = (address: string) => {
    const photo = photos.find((photo) => address === `dayone-moment://${photo.text('identifier')}`)
    return photo && fileNameOf(photo)
  }
  const words = entry.text('text')
  // Films and sounds stay in the other diary, and so does a photo that the entry has lost.
  const onLost = run.lostInText(written)
  const body =
    words === '' ? { event: '', wordCount: 0, medias } : markdownBody(words, { medias, shownAt, onLost })
  return {
    id: entry.text('uuid') || importedId(time, `dayOne_${words}`),
    ...body,
    time,
    createTime: time,
    changeTime: readDateTime(entry.text('modifiedDate')) ?? time,
    tags: entry.texts('tags'),
    imageCount: medias.length,
  }
}

/** A photo that lay only in the cloud when the diary was exported has no digest. */
const fileNameOf = (photo: JsonRecord): string =>
  `${photo.text('md5') || photo.text('identifier')}.${photo.text('type')}`
