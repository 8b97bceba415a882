import { basename } from 'node:path'
import { AppException } from '#common/errors/app_exception.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryExtra } from '#common/records/entries/diary_extra.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import { readDateTime } from '#common/time/read_date_time.ts'
import { type ArchivedFile, readText } from '#core/import/archive/archived_file.ts'
import { ImportRefused } from '#core/import/import_refused.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { cardWeather } from './card_weather.ts'
import { FilesByName } from './files_by_name.ts'
import { plainBody } from './imported_body.ts'
import type { Json } from './json_record.ts'
import { parsePiece, splitJsonArray, splitJsonObject } from './split_json.ts'

/** One JSON file of entries, whose members are objects in one version and texts of them in the next; and photos. */
export async function importFromCardDiary(run: ImportRun): Promise<void> {
  if (!run.path.toLowerCase().endsWith('.zip')) throw new ImportRefused(S.selectCardDiaryZip)
  run.say(S.logUnpacking(basename(run.path)))
  const files = await run.files()
  const data = files.find(({ path }) => fileNameOf(path) === 'CardDiary-JSON.json')
  if (!data) throw new AppException(S.logNotFound('CardDiary-JSON.json'), 'errorNotThisExport')
  const json = splitJsonObject(await readText(data))
  if (!json) throw new ImportRefused(S.importFailed(S.invalidCardDiaryJson))
  const cards = splitJsonArray(json.get('diaryExports') ?? '')
  if (!cards) throw new AppException(S.logNotFound('diaryExports'), 'errorNotThisExport')
  run.say(S.logReadDiaries(cards.length))
  const photos = new FilesByName(files.filter(({ path }) => /(^|\/)photos\//.test(path)))
  let missing = 0
  const find = (name: string) => {
    const file = photos.findLike(name)
    if (!file) missing++
    return file
  }
  await run.add(cards, (text) => {
    const card = parsePiece(text)
    return isJsonObject(card) ? entryOf(card, find, run) : undefined
  })
  run.sayFound({ withMedias: true })
  if (missing > 0) run.say(S.logPhotosNotFoundCount(missing))
}

type FindPhoto = (name: string) => ArchivedFile | undefined

function entryOf(card: Json, find: FindPhoto, run: ImportRun): ImportedEntry | undefined {
  const id = textOf(card.id)
  const content = objectOf(card.content)
  const words = joined(textOf(content.title).trim(), textOf(content.content).trimEnd())
  const names = textsOf(card.photos).map(fileNameOf)
  if (words.trim() === '' && names.length === 0) return undefined
  if (id === '') throw new AppException(S.cardWithoutId, 'errorNotReadable')

  const found = names.flatMap((name) => {
    const file = find(name)
    if (!file) run.leaveOut(S.logPhotoNotFound(name))
    return file ?? []
  })
  const createTime = readDateTime(textOf(card.createDate)) ?? undefined
  if (createTime === undefined) run.say(S.logUnreadableTime(textOf(card.createDate)))
  const time = createTime ?? now()
  const updateTime = readDateTime(textOf(card.modifyDate)) ?? createTime
  const location = locationOf(objectOf(card.location), updateTime ?? time)
  const mood = textOf(card.emoji).trim()
  return {
    id,
    ...plainBody(words),
    time,
    createTime,
    updateTime,
    mood: mood.startsWith('emoji_') ? '' : mood,
    weather: cardWeather(objectOf(card.weather)),
    ...(location && {
      location: DiaryLocationExtra.readableName(location),
      extra: DiaryExtra.toDbJson(DiaryExtra.of({ location })),
    }),
    tags: textsOf(card.tags),
    imageCount: found.length,
    medias: found.map((file, position) => ({
      name: fileNameOf(file.path),
      mediaType: 'image',
      position,
      file,
    })),
  }
}

const joined = (title: string, text: string) => (title && text ? `${title}\n${text}` : title || text)

/** Nothing is the empty text, and a number its digits. */
const textOf = (value: unknown): string => {
  if (value === undefined || value === null) return ''
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function objectOf(value: unknown): Json {
  const found = isJsonObject(value) ? value : tryParseJson(textOf(value).trim())
  return isJsonObject(found) ? found : {}
}

/** A list, or a text that holds one, or names with commas and the like between them. */
function textsOf(value: unknown): string[] {
  const text = textOf(value).trim()
  const found = Array.isArray(value) ? value : tryParseJson(text)
  if (typeof found === 'object' && found !== null) return Object.values(found).map(textOf).filter(Boolean)
  return text
    .split(/[,，|;；\n]+/)
    .map((part) => part.trim())
    .filter(Boolean)
}

function locationOf(place: Json, updatedAt: Millis): DiaryLocationExtra | undefined {
  if (Object.keys(place).length === 0) return undefined
  return DiaryLocationExtra.of({
    source: 'card_diary',
    latitude: numberOf(place.latitude),
    longitude: numberOf(place.longitude),
    name: textOf(place.nickName),
    formattedAddress: textOf(place.nickShortAddress),
    updatedAt,
  })
}

function numberOf(value: unknown): number | null {
  const text = textOf(value).trim()
  return text !== '' && Number.isFinite(Number(text)) ? Number(text) : null
}
