/*
 * Keeps the searched texts in memory and in the key-value store, where each change replaces the
 * whole list.
 */
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

const key = 'search_history'
const maxKeywords = 40

/** What the user has searched for, the latest first. */
class SearchHistory extends Notifier<readonly string[]> {
  build(): readonly string[] {
    const stored = KVHelper.get(key)
    return Array.isArray(stored) ? stored : []
  }

  /**
   * A repeated text moves to the front: `hut` added to `sea, hut` gives `hut, sea`. A 41st text
   * pushes out the oldest.
   */
  addKeyword(keyword: string): void {
    if (keyword !== '') this.#store([keyword, ...this.#without(keyword)].slice(0, maxKeywords))
  }

  removeKeyword(keyword: string): void {
    this.#store(this.#without(keyword))
  }

  clear(): void {
    this.#store([])
  }

  #without(keyword: string): readonly string[] {
    return this.state.filter((other) => other !== keyword)
  }

  /**
   * The state changes at once, without waiting for the write.
   */
  #store(keywords: readonly string[]): void {
    this.state = keywords
    void KVHelper.put(key, keywords)
  }
}

export const searchHistoryProvider = notifierProvider('searchHistoryProvider', () => new SearchHistory())
