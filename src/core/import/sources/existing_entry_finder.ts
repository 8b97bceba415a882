import { groupBy } from '#common/collections/group_by.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { deltaToMd } from '#common/markdown/delta_to_md.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { removeFloatClears } from '#common/markdown/media_line.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'

/**
 * Returns the text of an entry without media and extra whitespace, so that an entry in the diary can be compared with an
 * exported one. Earlier app versions imported some of the markup of pictures as text, so it is removed too.
 */
const comparableText = (body: string) => {
  const delta = markdownToQuillDelta(deltaToMd(body, () => ''))
  const text = delta.ops.map(({ insert }) => (typeof insert === 'string' ? insert : ''))
  return removeFloatClears(text.join('')).replace(/\s+/g, ' ').trim()
}

/** An entry in an export, and the id that it gets if it isn't in the diary yet. */
interface EntryInExport {
  readonly id: string
  readonly time: Instant
  readonly event: string
  readonly mood: string
  readonly medias?: readonly { readonly name: string }[]
  /**
   * Number of the exported text file. The entries within one file are all different, but another file may contain the same
   * entry again.
   */
  readonly file: number
}

/**
 * Finds the entries of the diary that an export contains. An export has no ids, and importing it into the diary that it comes
 * from must not create duplicates.
 */
export class ExistingEntryFinder {
  readonly #db: AppDb
  /**
   * The day whose entries are cached. One day is enough, because exported entries are in the order of their days. Its entries
   * are also grouped by text: thousands of them may share a minute if notes without a date were imported.
   */
  #day: CalendarDay | undefined
  #byMinute = new Map<string, Diary[]>()
  readonly #byText = new Map<string, ReadonlyMap<string, Diary[]>>()
  readonly #matchedIds = new Set<string>()
  readonly #yieldIfNeeded = createYield()

  constructor(db: AppDb) {
    this.#db = db
  }

  async idOf(exported: EntryInExport): Promise<string> {
    const { id, time, event, file } = exported
    const text = comparableText(event)
    const candidates = await this.#withSameText(time, text)
    const keyInFile = (known: Diary) => `${file} ${known.id}`
    const scored = candidates
      .filter((known) => !this.#matchedIds.has(keyInFile(known)))
      .map((known) => ({ known, similarity: similarityOf(known, exported) }))
      // Entries without text only count as the same entry if they have something else in common.
      .filter(({ similarity }) => text !== '' || similarity > 0)
    const [first, ...others] = scored
    if (!first) return id
    const { known } = others.reduce((best, one) => (one.similarity > best.similarity ? one : best), first)
    this.#matchedIds.add(keyInFile(known))
    return known.id
  }

  async #withSameText(time: Instant, text: string): Promise<readonly Diary[]> {
    const day = CalendarDay.ofInstant(time)
    if (day !== this.#day) {
      this.#day = day
      this.#byMinute = groupBy(this.#db.diaryPieceDao.queryDiariesByDate(day), minuteOf)
      this.#byText.clear()
    }
    const minute = minuteOf({ time })
    const ofMinute = (await this.#groupByText(minute, this.#byMinute.get(minute) ?? [])).get(text)
    if (ofMinute || text.length < minUniqueLength) return ofMinute ?? []
    // If the user has changed the time zone since the export, the entries now have other times of day, but still the same days.
    return (await this.#groupByText('day', [...this.#byMinute.values()].flat())).get(text) ?? []
  }

  async #groupByText(
    scope: string,
    entries: readonly Diary[],
  ): Promise<ReadonlyMap<string, readonly Diary[]>> {
    const known = this.#byText.get(scope)
    if (known) return known
    const texts = new Map<Diary, string>()
    for (const entry of entries) {
      texts.set(entry, comparableText(entry.event))
      await this.#yieldIfNeeded()
    }
    const byText = groupBy(entries, (entry) => texts.get(entry) ?? '')
    this.#byText.set(scope, byText)
    return byText
  }
}

/**
 * Minimum length of a text that identifies an entry. Two entries of one day that share such a text count as the same entry,
 * even if their times differ.
 */
const minUniqueLength = 12

const minuteOf = ({ time }: Pick<Diary, 'time'>) => TimeHelper.formatTime(time)

function similarityOf(known: Diary, { id, mood, medias = [] }: EntryInExport): number {
  if (known.id === id) return 3
  const names = new Set(medias.map(({ name }) => name))
  if (known.medias.some(({ path }) => names.has(fileNameOf(path)))) return 2
  const hasPictures = known.medias.length > 0 || names.size > 0
  return !hasPictures && known.mood === mood ? 1 : 0
}
