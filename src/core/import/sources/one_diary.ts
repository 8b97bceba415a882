/*
 * Imports diary archives whose JSON members are strings holding further JSON, so the text is
 * decoded in two stages: first the file's members, then the list inside each string. The lists are
 * cut into single records, each parsed by itself. Tags and categories must be handled before
 * entries, because they fill the set of deleted names and create the tags that decide which names
 * an entry keeps. Entries take their pictures by name from the other files in the archive.
 */
import { AppException } from '#common/errors/error_with_reason.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'
import { type ArchivedFile, readArchivedText } from '#core/import/archive/archived_file.ts'
import { deterministicId } from '#core/import/deterministic_id.ts'
import type { ImportRun } from '#core/import/import_run.ts'
import type { ImportedEntry } from '#core/import/imported_entry.ts'
import { FilesByName } from './files_by_name.ts'
import { plainTextToBody, toUnixLineBreaks } from './imported_body.ts'
import { JsonRecord } from './json_record.ts'
import { parseJsonPiece, splitJsonArray, splitJsonObject } from './split_json.ts'

/** Imports JSON files whose members are strings that contain JSON lists. All other files in the archive are pictures. */
export async function importFromOneDiary(run: ImportRun): Promise<void> {
  const files = await run.files()
  const isData = ({ path }: ArchivedFile) => path.endsWith('.json')
  const pictures = new FilesByName(files.filter((file) => !isData(file)))
  const deletedTags = new Set<string>()
  // A name is refused only if a deleted tag bore it and no tag of that name exists now. Names that
  // no list mentions therefore pass, and a deleted tag doesn't block a living category with the
  // same name.
  const isTag = (name: string) => !deletedTags.has(name) || run.tags.has(name)
  const dataFiles = files.filter(isData)
  if (dataFiles.length === 0) run.logSkipped(S.logNoSuchFiles('.json'))
  await run.forEachFile(dataFiles, async (file) => {
    run.log(S.logReadingFile(file.path))
    const data = splitJsonObject(await readArchivedText(file))
    if (!data) throw new AppException('The data are not an object', 'errorNotReadable')
    // One known key is enough. An empty object isn't treated as foreign: it goes on with three
    // empty lists.
    const isOther = data.size > 0 && !['catagory', 'tag', 'json'].some((key) => data.has(key))
    if (isOther) return run.logSkipped(S.logNotOneDiary(file.path))
    // A missing or null member becomes an empty text and so an empty list. Only a text that
    // doesn't begin as a list is an error.
    const listOf = (key: string) => {
      const text = parseText(data.get(key))
      const list = text === '' ? [] : splitJsonArray(text)
      if (!list) throw new AppException(`"${key}" is not a list`, 'errorNotReadable')
      return list
    }
    run.log(S.logReadingDiaries)
    // Tags are read first, so a category with the same name as a tag is ignored. An error in a tag or a category doesn't
    // prevent the import of entries.
    for (const [key, title, time] of [
      ['tag', 'Tags', 'updateTime'],
      ['catagory', 'Category', 'createTime'],
    ] as const) {
      // The outer call catches a list that can't be read, the inner one a single bad record, so
      // the remaining records and the other list are still read.
      attempt(run, S.logTagNotImported(key), () => {
        const records = listOf(key)
        run.log(S.logReadingList(title, records.length))
        for (const [index, record] of records.entries()) {
          attempt(run, S.logTagNotImported(S.logNumberOfRecord(index + 1)), () =>
            addTag(run, parseJsonPiece(record), time, deletedTags),
          )
        }
      })
    }
    // This call stands outside `attempt`, so an unreadable entry list ends the work on this file,
    // after its tags were created.
    const entries = listOf('json')
    run.log(S.logReadingList('Diary', entries.length))
    const found = { diaries: 0, medias: 0, tags: 0 }
    await run.add(entries, (record) => {
      const entry = toEntry(parseJsonPiece(record), pictures, isTag)
      // Counted only once `toEntry` has returned, so a record that throws is missing from the
      // totals.
      found.diaries++
      found.medias += entry.medias.length
      found.tags += entry.tags.length
      return entry
    })
    run.log(S.logReadAll(found.diaries, found.medias, found.tags))
  })
}

/**
 * Catches only what `work` throws while it runs. An async function would return a promise whose
 * rejection escapes this block.
 */
function attempt(run: ImportRun, what: string, work: () => void): void {
  try {
    work()
  } catch (error) {
    run.logSkipped(what, error)
  }
}

function addTag(run: ImportRun, record: unknown, timeKey: string, deletedTags: Set<string>): void {
  const tag = new JsonRecord(record)
  const name = tag.text('name').trim()
  // The deleted name must be noted before the return below, since `isTag` relies on it later.
  if (tag.boolean('deleted')) deletedTags.add(name)
  if (name === '' || tag.boolean('deleted') || run.tags.has(name)) return
  const id = tag.text('uuid')
  // An empty uuid is left out instead of being passed on, because an empty text would replace the
  // default id.
  run.tags.create(name, { ...(id && { id }), createTime: tag.number(timeKey) as Instant })
}

/**
 * The title becomes the first line of the body, but `wordCount` covers the content alone: title
 * "A" and content "b" give the body "A\nb" and the count 1. The record's `type` is added to its
 * tags.
 */
function toEntry(record: unknown, files: FilesByName, isTag: (name: string) => boolean) {
  const entry = new JsonRecord(record)
  const [title, content] = [entry.text('title'), entry.text('content')]
  const time = entry.number('createTime') as Instant
  const images = splitList(entry.text('images'))
  return {
    id: entry.text('uuid') || deterministicId(time, `oneDiary_${title}${content}`),
    ...plainTextToBody(title.trim() + (title !== '' && content !== '' ? '\n' : '') + content),
    wordCount: toUnixLineBreaks(content).length,
    time,
    createTime: time,
    changeTime: entry.number('updateTime') as Instant,
    tags: [...splitList(entry.text('tag')), entry.text('type')].filter((name) => isTag(name.trim())),
    imageCount: images.length,
    medias: files.pictures(images),
  } satisfies ImportedEntry
}

/** Returns the text of a JSON member, which must be a string or null. Null becomes an empty text. */
function parseText(member = 'null'): string {
  // Checked before parsing, because a number or a list is valid JSON too and would slip through
  // the cast below. The member "[1]" in quotation marks yields the text [1]; without them it is
  // refused.
  if (!/^\s*(?:"|null\b)/.test(member))
    throw new AppException('The data are not a string', 'errorNotReadable')
  const text = tryParseJson(member) as string | null | undefined
  if (text === undefined) throw new AppException('A text is not valid JSON', 'errorFileDamaged')
  return text ?? ''
}

/**
 * Splitting an empty text would give one empty name, and an entry without pictures would then have
 * an `imageCount` of 1.
 */
const splitList = (text: string) => (text === '' ? [] : text.split('|'))
