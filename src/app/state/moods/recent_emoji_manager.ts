import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { tryParseJson } from '#common/records/json_members.ts'

const key = 'recent_emojis'
const most = 20

/** The moods that were chosen last, the latest first. */
class RecentEmojiManager extends Notifier<readonly string[]> {
  build(): readonly string[] {
    const stored = tryParseJson(String(KVHelper.get(key) ?? ''))
    return Array.isArray(stored) ? stored.map(String) : []
  }

  addEmoji(emoji: string): void {
    if (emoji === '') return
    this.#keep([emoji, ...this.state.filter((other) => other !== emoji)].slice(0, most))
  }

  removeEmoji(emoji: string): void {
    this.#keep(this.state.filter((other) => other !== emoji))
  }

  #keep(emojis: readonly string[]): void {
    this.state = emojis
    void KVHelper.put(key, JSON.stringify(emojis))
  }
}

export const recentEmojiManagerProvider = notifierProvider(
  'recentEmojiManagerProvider',
  () => new RecentEmojiManager(),
)
