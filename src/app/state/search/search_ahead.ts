import type { FoundDiary } from '#common/records/search/found_diary.ts'
import type { SearchInfo } from '#common/records/search/search_info.ts'

/** Between two letters nobody is served by a search. */
const pause = 120

type Find<Answer> = (asked: SearchInfo) => Promise<Answer>
type Found = readonly FoundDiary[]

/**
 * Searches while somebody looks at the word that they have typed: mostly it is there when they press the key. Most
 * entries have the first letter of a word, and taking them all in would hold up the next one: those are left for the key.
 */
export class SearchAhead {
  readonly #find: Find<Found>
  readonly #findFew: Find<Found | null>
  #timer: ReturnType<typeof setTimeout> | undefined
  #found: { readonly asked: string; readonly diaries: Promise<Found | null> } | undefined

  constructor(find: Find<Found>, findFew: Find<Found | null>) {
    this.#find = find
    this.#findFew = findFew
  }

  begin(asked: SearchInfo): void {
    this.forget()
    this.#timer = setTimeout(() => {
      const diaries = this.#findFew(asked)
      // Nobody has asked yet. Whoever does hears of it.
      diaries.catch(() => {})
      this.#found = { asked: JSON.stringify(asked), diaries }
    }, pause)
  }

  /** What was found for this, or is being looked for. */
  async take(asked: SearchInfo): Promise<Found> {
    const found = this.#found
    this.forget()
    const diaries = found?.asked === JSON.stringify(asked) ? await found.diaries : null
    return diaries ?? this.#find(asked)
  }

  /** Something was written since. */
  forget(): void {
    clearTimeout(this.#timer)
    this.#found = undefined
  }
}
