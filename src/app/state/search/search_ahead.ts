import type { FoundDiary } from '#common/records/search/found_diary.ts'
import type { SearchInfo } from '#common/records/search/search_info.ts'

/** Between two letters nobody is served by a search. */
const pause = 120

type Find = (asked: SearchInfo) => Promise<readonly FoundDiary[]>

/** Searches while somebody looks at the word that they have typed: mostly it is there when they press the key. */
export class SearchAhead {
  readonly #find: Find
  #timer: ReturnType<typeof setTimeout> | undefined
  #found: { readonly asked: string; readonly diaries: ReturnType<Find> } | undefined

  constructor(find: Find) {
    this.#find = find
  }

  begin(asked: SearchInfo): void {
    this.forget()
    this.#timer = setTimeout(() => {
      const diaries = this.#find(asked)
      // Nobody has asked yet. Whoever does hears of it.
      diaries.catch(() => {})
      this.#found = { asked: JSON.stringify(asked), diaries }
    }, pause)
  }

  /** What was found for this, or is being looked for. */
  take(asked: SearchInfo): ReturnType<Find> {
    const found = this.#found
    this.forget()
    return found?.asked === JSON.stringify(asked) ? found.diaries : this.#find(asked)
  }

  /** Something was written since. */
  forget(): void {
    clearTimeout(this.#timer)
    this.#found = undefined
  }
}
