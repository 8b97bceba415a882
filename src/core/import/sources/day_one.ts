import { AppException } from '#common/errors/error_with_reason.ts'
import { S } from '#common/texts/s.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { type ArchivedFile, readArchivedText } from '#core/import/archive/archived_file.ts'
import { deterministicId } from '#core/import/deterministic_id.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'
import { FilesByName } from './files_by_name.ts'
import { markdownToBody } from './imported_body.ts'
import { JsonRecord } from './json_record.ts'
import { parseJsonPiece, splitJsonArray, splitJsonObject } from './split_json.ts'

/**
 * Imports the journals, which are JSON files at the top of the archive. Their photos are in a folder next to them, and their
 * file names are MD5 checksums.
 */
export async function importFromDayOne(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isPhoto = ({ path }: ArchivedFile) => /^[^/]*photos\//.test(path)
  const photos = new FilesByName(files.filter(isPhoto))
  const journals = files.filter(({ path }) => !path.includes('/') && path.endsWith('json'))
  // Journals are only found at the top of the archive. If a user has unpacked an export and packed it again, they are often in
  // a folder.
  if (journals.length === 0) run.logSkipped(S.logNoSuchFiles('.json'))
  await run.forEachFile(journals, async (journal) => {
    const entries = splitJsonArray(splitJsonObject(await readArchivedText(journal))?.get('entries') ?? '')
    if (!entries) throw new AppException('The journal has no list of entries', 'errorNotThisExport')
    await run.add(entries, (entry) => toEntry(parseJsonPiece(entry), photos, run))
  })
}

function toEntry(record: unknown, files: FilesByName, run: ImportRun): ImportedEntry {
  const entry = new JsonRecord(record)
  const written = entry.text('creationDate')
  const time = parseDateTime(written)
  if (time === null) throw new AppException(`No date: ${written}`, 'errorNotReadable')
  const photos = entry.list('photos').map((photo) => new JsonRecord(photo))
  const medias = photos.map((photo, position): ImportedMedia => {
    const name = fileNameOf(photo)
    return { name, mediaType: 'image', position, file: files.findLike(name) }
  })
  const nameOfShown = (address: string) => {
    const photo = photos.find((photo) => address === `dayone-moment://${photo.text('identifier')}`)
    return photo && fileNameOf(photo)
  }
  const words = entry.text('text')
  // Called for media in a text that aren't imported: videos, audio, and photos that the entry doesn't list.
  const onMissing = run.onMediaMissingIn(written)
  const body =
    words === ''
      ? { event: '', wordCount: 0, medias }
      : markdownToBody(words, { medias, nameOfShown, onMissing })
  return {
    id: entry.text('uuid') || deterministicId(time, `dayOne_${words}`),
    ...body,
    time,
    createTime: time,
    changeTime: parseDateTime(entry.text('modifiedDate')) ?? time,
    tags: entry.texts('tags'),
    imageCount: medias.length,
  }
}

/**
 * Returns the file name of a photo, which consists of its MD5 checksum. A photo that was only in the cloud during the export
 * has none, so its identifier is used.
 */
const fileNameOf = (photo: JsonRecord): string =>
  `${photo.text('md5') || photo.text('identifier')}.${photo.text('type')}`
