/*
 * Turns yearly text files of posts into diary entries. The paths in the archive give the post
 * folder and its years; each year's text is parsed into moments, and `toEntry` converts these one
 * by one, looking up their media through a callback bound to that year's folder. The callback also
 * counts failed lookups across all years, so the total can only be logged after the last file.
 */
import { basename } from 'node:path'
import { AppException } from '#common/errors/error_with_reason.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import { S } from '#common/texts/s.ts'
import { parseDateTime } from '#common/time/parse_date_time.ts'
import { type ArchivedFile, readArchivedText } from '#core/import/archive/archived_file.ts'
import { deterministicIdAt } from '#core/import/deterministic_id.ts'
import { ImportRefused } from '#core/import/import_refused.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'
import { markdownToBody, toUnixLineBreaks } from './imported_body.ts'

interface KehuaMedia {
  readonly type: MediaType
  readonly name: string
}

interface KehuaEntry {
  readonly time: string
  /**
   * A number, because the names of the month folders have no leading zero: 03月 in a header leads
   * to the folder `3月`.
   */
  readonly month: number
  readonly text: string
  readonly medias: readonly KehuaMedia[]
}

const header = /^(\d{4})年(\d\d)月(\d\d)日 (\d\d:\d\d:\d\d)$/
const mediaLine = /^\[(图片|视频)：(.+)\]$/

/**
 * Imports short posts from one text file for each year. Their media are in folders next to the text file, one for each month.
 */
export async function importFromKehua(run: ImportRun): Promise<void> {
  run.log(S.logUnpacking(basename(run.path)))
  const files = await run.files()
  // The folder with the posts is at the top of the archive, or within another folder at the top.
  const folder = files.map(({ path }) => /^(?:[^/]*\/)?[^/]*我的动态[^/]*\//.exec(path)?.[0]).find(Boolean)
  if (!folder) throw new ImportRefused(S.myDynamicsDirectoryNotFound)
  run.log(S.logUpdatesFolder(folder))
  const byPath = new Map(files.map((file) => [file.path, file]))
  // Gives one year per file below the folder, so the same year recurs until the Set removes the
  // repeats. Files outside it, or not in a year folder, yield an empty list that `flatMap` drops.
  const years = files.flatMap(
    ({ path }) => /^(\d{4}年)\//.exec(path.startsWith(folder) ? path.slice(folder.length) : '')?.[1] ?? [],
  )
  const texts = [...new Set(years)].flatMap((year) => {
    const text = byPath.get(`${folder}${year}/${year}-动态内容.txt`)
    if (!text) run.log(S.logNotFoundSkipped(`${year}-动态内容.txt`))
    return text ?? []
  })
  let missing = 0
  await run.forEachFile(texts, async (text) => {
    const yearFolder = text.path.slice(0, text.path.lastIndexOf('/'))
    run.log(S.logYear(fileNameOf(yearFolder).slice(0, 4)))
    const moments = parseMoments(await readArchivedText(text))
    run.log(S.logReadUpdates(moments.length))
    const find = (month: number, name: string) => {
      const file = byPath.get(`${yearFolder}/图片&视频/${month}月/${name.normalize()}`)
      if (!file) missing++
      return file
    }
    await run.add(moments, (moment) => toEntry(moment, find, run))
  })
  run.logFound({ withMedias: true })
  if (missing > 0) run.log(S.logMediaNotFoundCount(missing))
}

type FindFile = (month: number, name: string) => ArchivedFile | undefined

function toEntry(moment: KehuaEntry, find: FindFile, run: ImportRun): ImportedEntry | undefined {
  const { text, medias, month } = moment
  // Checked before the date is parsed, so a post without content is counted as empty and can't
  // fail on its date.
  if (text === '' && medias.length === 0) {
    run.emptyCount++
    return undefined
  }
  const time = parseDateTime(moment.time)
  if (time === null) throw new AppException(`No date: ${moment.time}`, 'errorNotReadable')
  // `position` is the index among all media the post names, so a missing file leaves a gap: with
  // the second of three absent, the positions are 0 and 2.
  const found = medias.flatMap(({ type, name }, position): ImportedMedia[] => {
    const file = find(month, name)
    if (!file) run.logSkipped(S.logMediaNotFound(`${month}月/${name}`))
    return file ? [{ name, mediaType: type, position, file }] : []
  })
  // `imageCount` counts the pictures named in the post, including those not found, so it can
  // exceed the number of media.
  return {
    id: deterministicIdAt(time, `kehua_${text}`),
    isIdFromText: true,
    ...markdownToBody(text, { medias: found, onMissing: run.onMediaMissingIn(moment.time) }),
    time,
    createTime: time,
    imageCount: medias.filter(({ type }) => type === 'image').length,
  }
}

/**
 * A header line opens a moment, and later lines belong to the newest one. Lines before the first
 * header are dropped, as `at(-1)` is undefined then.
 */
function parseMoments(text: string): KehuaEntry[] {
  const moments: { time: string; month: number; lines: string[]; medias: KehuaMedia[] }[] = []
  for (const line of toUnixLineBreaks(text).split('\n')) {
    const [, year, month, day, clock] = header.exec(line.trim()) ?? []
    const [, kind, name] = mediaLine.exec(line.trim()) ?? []
    if (clock)
      moments.push({ time: `${year}-${month}-${day} ${clock}`, month: Number(month), lines: [], medias: [] })
    else if (name) moments.at(-1)?.medias.push({ type: kind === '图片' ? 'image' : 'video', name })
    else moments.at(-1)?.lines.push(line)
  }
  // Trims only the ends of the text: the lines '', 'a', '', 'b' become 'a\n\nb'.
  return moments.map(({ lines, ...moment }) => ({ ...moment, text: lines.join('\n').trim() }))
}
