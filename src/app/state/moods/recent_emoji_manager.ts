/*
 * Keeps a short list of emojis, stored as JSON under one key. Both changes build a new list from
 * the current state and pass it to `#store`, which updates the state and the stored copy together.
 */
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { tryParseJson } from '#common/records/json_members.ts'

const key = 'recent_emojis'
const maxCount = 20

/** The moods that the user has chosen last, the latest first. */
class RecentEmojiManager extends Notifier<readonly string[]> {
  build(): readonly string[] {
    const stored = tryParseJson(String(KVHelper.get(key) ?? ''))
    return Array.isArray(stored) ? stored.map(String) : []
  }

  addEmoji(emoji: string): void {
    if (emoji === '') return
    // Filtering first keeps the list free of duplicates: adding c to [a, b, c] gives [c, a, b].
    // With 20 entries, a new emoji pushes out the last one.
    this.#store([emoji, ...this.state.filter((other) => other !== emoji)].slice(0, maxCount))
  }

  removeEmoji(emoji: string): void {
    this.#store(this.state.filter((other) => other !== emoji))
  }

  #store(emojis: readonly string[]): void {
    this.state = emojis
    void KVHelper.put(key, JSON.stringify(emojis))
  }
}

export const recentEmojiManagerProvider = notifierProvider(
  'recentEmojiManagerProvider',
  () => new RecentEmojiManager(),
)
