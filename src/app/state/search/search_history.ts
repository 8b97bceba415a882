import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

const key = 'search_history'
const mostKept = 40

/** What the person has searched for, the last first. */
class SearchHistory extends Notifier<readonly string[]> {
  build(): readonly string[] {
    const stored = KVHelper.get(key)
    return Array.isArray(stored) ? stored : []
  }

  addKeyword(keyword: string): void {
    if (keyword !== '') this.#put([keyword, ...this.#without(keyword)].slice(0, mostKept))
  }

  removeKeyword(keyword: string): void {
    this.#put(this.#without(keyword))
  }

  clear(): void {
    this.#put([])
  }

  #without(keyword: string): readonly string[] {
    return this.state.filter((other) => other !== keyword)
  }

  #put(keywords: readonly string[]): void {
    this.state = keywords
    void KVHelper.put(key, keywords)
  }
}

export const searchHistoryProvider = notifierProvider('searchHistoryProvider', () => new SearchHistory())
