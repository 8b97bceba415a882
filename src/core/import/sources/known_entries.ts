import { groupBy } from '#common/collections/group.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { deltaToMd } from '#common/markdown/delta_to_md.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { withoutFloatClears } from '#common/markdown/media_line.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'

/** What an export says of a body, whatever had no words in it. Older versions take the end of its pictures for words. */
const wordsOf = (body: string) => {
  const delta = markdownToQuillDelta(deltaToMd(body, () => ''))
  const text = delta.ops.map(({ insert }) => (typeof insert === 'string' ? insert : ''))
  return withoutFloatClears(text.join('')).replace(/\s+/g, ' ').trim()
}

/** What an export tells of an entry, and the id that it gets when nobody knows it. */
interface Told {
  readonly id: string
  readonly time: Millis
  readonly event: string
  readonly mood: string
  readonly medias?: readonly { readonly name: string }[]
  /** Each entry of a text is one of the diary's own; another text may tell of the same one again. */
  readonly file: number
}

/**
 * Finds the entries of the diary that an export tells of. It doesn't tell ids, and one that comes back into its own diary
 * doubles nothing.
 */
export class KnownEntries {
  readonly #db: AppDb
  /** Exported ones come day by day. Thousands share a minute where notes without a date were taken in. */
  #day: DayMs | undefined
  #byMinute = new Map<string, Diary[]>()
  readonly #byWords = new Map<string, ReadonlyMap<string, Diary[]>>()
  readonly #taken = new Set<string>()
  readonly #breath = createYield()

  constructor(db: AppDb) {
    this.#db = db
  }

  async idOf(told: Told): Promise<string> {
    const { id, time, event, file } = told
    const words = wordsOf(event)
    const alike = await this.#alike(time, words)
    const own = (known: Diary) => `${file} ${known.id}`
    const likely = alike
      .filter((known) => !this.#taken.has(own(known)))
      .map((known) => ({ known, likeness: likenessOf(known, told) }))
      // Without words there must be something else that they have in common.
      .filter(({ likeness }) => words !== '' || likeness > 0)
    const [first, ...others] = likely
    if (!first) return id
    const { known } = others.reduce((best, one) => (one.likeness > best.likeness ? one : best), first)
    this.#taken.add(own(known))
    return known.id
  }

  async #alike(time: Millis, words: string): Promise<readonly Diary[]> {
    const day = DayMs.ofInstant(time)
    if (day !== this.#day) {
      this.#day = day
      this.#byMinute = groupBy(this.#db.diaryPieceDao.queryDiariesByDate(day), minuteOf)
      this.#byWords.clear()
    }
    const minute = minuteOf({ time })
    const ofMinute = (await this.#wordsIn(minute, this.#byMinute.get(minute) ?? [])).get(words)
    if (ofMinute || words.length < unmistakable) return ofMinute ?? []
    // Whoever has travelled since sees other times than the export tells, on the same days.
    return (await this.#wordsIn('day', [...this.#byMinute.values()].flat())).get(words) ?? []
  }

  async #wordsIn(place: string, entries: readonly Diary[]): Promise<ReadonlyMap<string, readonly Diary[]>> {
    const known = this.#byWords.get(place)
    if (known) return known
    const words = new Map<Diary, string>()
    for (const entry of entries) {
      words.set(entry, wordsOf(entry.event))
      await this.#breath()
    }
    const byWords = groupBy(entries, (entry) => words.get(entry) ?? '')
    this.#byWords.set(place, byWords)
    return byWords
  }
}

/** Nobody writes so many letters twice on one day. */
const unmistakable = 12

const minuteOf = ({ time }: Pick<Diary, 'time'>) => TimeHelper.formatTime(time)

function likenessOf(known: Diary, { id, mood, medias = [] }: Told): number {
  if (known.id === id) return 3
  const names = new Set(medias.map(({ name }) => name))
  if (known.medias.some(({ path }) => names.has(fileNameOf(path)))) return 2
  const hasPictures = known.medias.length > 0 || names.size > 0
  return !hasPictures && known.mood === mood ? 1 : 0
}
