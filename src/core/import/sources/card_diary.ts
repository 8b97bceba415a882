/*
 * Turns the cards in one JSON file, and the photos packed with them, into diary entries. The
 * import first finds the file and cuts it into one JSON text per card, then run.add has each text
 * parsed and converted by toEntry, which returns an entry, returns undefined for an empty card or
 * throws. Small converters below it bring fields of varying form to one type. Missing photos are
 * logged one by one and also counted across all cards for a closing line in the log.
 */
import { basename } from 'node:path'
import { AppException } from '#common/errors/error_with_reason.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryExtra } from '#common/records/entries/place_and_unknown_fields.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { type ArchivedFile, readArchivedText } from '#core/import/archive/archived_file.ts'
import { ImportRefused } from '#core/import/import_refused.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { cardDiaryWeather } from './card_diary_weather.ts'
import { FilesByName } from './files_by_name.ts'
import { plainTextToBody } from './imported_body.ts'
import type { Json } from './json_record.ts'
import { parseJsonPiece, splitJsonArray, splitJsonObject } from './split_json.ts'

/**
 * Imports an archive with photos and one JSON file that contains all entries. Depending on the version of the other app, the
 * fields of an entry are JSON objects or strings that contain them.
 */
export async function importFromCardDiary(run: ImportRun): Promise<void> {
  if (!run.path.toLowerCase().endsWith('.zip')) throw new ImportRefused(S.selectCardDiaryZip)
  run.log(S.logUnpacking(basename(run.path)))
  const files = await run.files()
  const data = files.find(({ path }) => fileNameOf(path) === 'CardDiary-JSON.json')
  if (!data) throw new AppException(S.logNotFound('CardDiary-JSON.json'), 'errorNotThisExport')
  const json = splitJsonObject(await readArchivedText(data))
  if (!json) throw new ImportRefused(S.importFailed(S.invalidCardDiaryJson))
  const cards = splitJsonArray(json.get('diaryExports') ?? '')
  if (!cards) throw new AppException(S.logNotFound('diaryExports'), 'errorNotThisExport')
  run.log(S.logReadDiaries(cards.length))
  // The folder may be at any depth: photos/a.jpg and x/photos/a.jpg match, myphotos/a.jpg doesn't.
  const photos = new FilesByName(files.filter(({ path }) => /(^|\/)photos\//.test(path)))
  let missing = 0
  // Counts across all cards, so the total is only complete once run.add has finished. A missing
  // photo that two cards name counts twice.
  const find = (name: string) => {
    const file = photos.findLike(name)
    if (!file) missing++
    return file
  }
  await run.add(cards, (text) => {
    const card = parseJsonPiece(text)
    return isJsonObject(card) ? toEntry(card, find, run) : undefined
  })
  run.logFound({ withMedias: true })
  if (missing > 0) run.log(S.logPhotosNotFoundCount(missing))
}

type FindPhoto = (name: string) => ArchivedFile | undefined

function toEntry(card: Json, find: FindPhoto, run: ImportRun): ImportedEntry | undefined {
  const id = toText(card.id)
  const content = toObject(card.content)
  // The text keeps its leading spaces, which may be an indentation. " Trip " and "Day one \n\n"
  // become "Trip\nDay one".
  const text = joinLines(toText(content.title).trim(), toText(content.content).trimEnd())
  const names = toTexts(card.photos).map(fileNameOf)
  // Checked before the id, so that an empty card is passed over quietly and only one with
  // something to lose is reported.
  if (text.trim() === '' && names.length === 0) return undefined
  if (id === '') throw new AppException(S.cardWithoutId, 'errorNotReadable')

  // An empty array adds nothing in flatMap, so only photos with a file remain and their positions
  // below have no gaps. The name comes from the file found, which can differ from the one in the
  // card.
  const found = names.flatMap((name) => {
    const file = find(name)
    if (!file) run.logSkipped(S.logPhotoNotFound(name))
    return file ?? []
  })
  const createTime = parseDateTime(toText(card.createDate)) ?? undefined
  if (createTime === undefined) run.log(S.logUnreadableTime(toText(card.createDate)))
  // A card with an unreadable date is kept and dated to the moment of the import, while its
  // createTime stays undefined.
  const time = createTime ?? now()
  const updateTime = parseDateTime(toText(card.modifyDate)) ?? createTime
  const location = toLocation(toObject(card.location), updateTime ?? time)
  const mood = toText(card.emoji).trim()
  return {
    id,
    ...plainTextToBody(text),
    time,
    createTime,
    updateTime,
    mood: mood.startsWith('emoji_') ? '' : mood,
    weather: cardDiaryWeather(toObject(card.weather)),
    ...(location && {
      location: DiaryLocationExtra.readableName(location),
      extra: DiaryExtra.toDbJson(DiaryExtra.of({ location })),
    }),
    tags: toTexts(card.tags),
    imageCount: found.length,
    medias: found.map((file, position) => ({
      name: fileNameOf(file.path),
      mediaType: 'image',
      position,
      file,
    })),
  }
}

const joinLines = (title: string, text: string) => (title && text ? `${title}\n${text}` : title || text)

/** Returns a value as text. A missing value becomes an empty text, and a number its digits. */
const toText = (value: unknown): string => {
  if (value === undefined || value === null) return ''
  // String() would turn an object into "[object Object]", and toTexts needs the JSON to parse it
  // again.
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function toObject(value: unknown): Json {
  // Anything that isn't an object in the end becomes an empty one, so callers can read fields
  // without checks.
  const found = isJsonObject(value) ? value : tryParseJson(toText(value).trim())
  return isJsonObject(found) ? found : {}
}

/**
 * Returns the texts in a value, which can be a list, a JSON text of a list, or names that are separated by commas or similar
 * characters.
 */
function toTexts(value: unknown): string[] {
  const text = toText(value).trim()
  const found = Array.isArray(value) ? value : tryParseJson(text)
  // Object.values covers lists and objects alike. A text such as "2022" parses as a number, so it
  // falls through to the split below and stays one name, while "a，b;c" isn't JSON and gives three.
  if (typeof found === 'object' && found !== null) return Object.values(found).map(toText).filter(Boolean)
  return text
    .split(/[,，|;；\n]+/)
    .map((part) => part.trim())
    .filter(Boolean)
}

function toLocation(place: Json, updatedAt: Instant): DiaryLocationExtra | undefined {
  if (Object.keys(place).length === 0) return undefined
  return DiaryLocationExtra.of({
    source: 'card_diary',
    latitude: toNumber(place.latitude),
    longitude: toNumber(place.longitude),
    name: toText(place.nickName),
    formattedAddress: toText(place.nickShortAddress),
    updatedAt,
  })
}

function toNumber(value: unknown): number | null {
  // Number('') is 0, so without the check for an empty text a place without coordinates would get
  // the position 0, 0.
  const text = toText(value).trim()
  return text !== '' && Number.isFinite(Number(text)) ? Number(text) : null
}
