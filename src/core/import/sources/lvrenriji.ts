import type { Op } from 'quill-delta'
import { parseInserts } from '#common/body/body_inserts.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { readPickedText } from '#core/import/archive/archived_file.ts'
import { deterministicIdAt } from '#core/import/deterministic_id.ts'
import { ImportRefused } from '#core/import/import_refused.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import { mediaOfWebPictures, picturesIn } from './imported_body.ts'
import { JsonRecord } from './json_record.ts'
import { parseJsonPiece, splitJsonArray } from './split_json.ts'

/** Imports a list of notes. Their texts are lists of Quill operations, as in this app. */
export async function importFromLvrenriji(run: ImportRun): Promise<void> {
  const notes = splitJsonArray(await readPickedText(run.path))
  if (!notes) throw new ImportRefused(S.invalidLvrenDiaryJsonFile)
  run.log(S.logReadDiaries(notes.length))
  await run.add(notes, (record) => {
    const fields = new JsonRecord(parseJsonPiece(record))
    const note = fields.text('note')
    if (note === '') return undefined
    const writtenAt = fields.text('created_at')
    const written = parseDateTime(writtenAt)
    if (written === null) run.log(S.logUnreadableTime(String(writtenAt)))
    return {
      id: deterministicIdAt(written, `lvrenriji_${note}`),
      isIdFromText: true,
      ...toBody(note, run.onMediaMissingIn(writtenAt)),
      time: written ?? now(),
      createTime: written ?? undefined,
      updateTime: parseDateTime(fields.text('updated_at')) ?? written ?? undefined,
    }
  })
  run.logFound({ withMedias: false })
}

/** Returns the body of the entry for a note. A note that isn't a list of Quill operations is kept as it is. */
function toBody(note: string, onMissing: (address: string) => void) {
  const operations = parseInserts(note) as Op[] | undefined
  if (!operations) return { event: note, wordCount: 0, medias: [] }
  const keptOperations = operations.filter((operation) => picturesIn([operation]).every(isWebLink))
  for (const address of picturesIn(operations)) if (!isWebLink(address)) onMissing(address)
  // Earlier versions of this app can only read a list of operations, not an object that contains one. So such an object is
  // replaced by its list.
  const isList = note.trimStart().startsWith('[')
  const textLengths = keptOperations.map(({ insert }) => (typeof insert === 'string' ? insert.length : 0))
  return {
    event: isList && keptOperations.length === operations.length ? note : JSON.stringify(keptOperations),
    wordCount: textLengths.reduce((sum, count) => sum + count, 0),
    medias: mediaOfWebPictures(keptOperations),
  }
}
