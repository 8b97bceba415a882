import { ToastHelper } from '#app/layers/toast_helper.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { moveVisibleItem } from '#common/collections/move_visible_item.ts'
import { defaultMoodEmojis } from '#common/records/preferences/lock_and_mood_config.ts'
import { S } from '#common/texts/s.ts'

type List = 'emojis' | 'locations'

/**
 * The lock settings, and the user's own lists of moods and places. Simple fields are changed by `change('autoUnlock', true)`.
 * Only `core.lock` can change the passcode and the device key.
 */
class ProConfigState extends SettingRecordNotifier<'pro_preference'> {
  constructor() {
    super('pro_preference')
  }

  addEmoji = (emoji: string): boolean => this.#add('emojis', emoji, S.emojiExistHint)
  removeEmoji = (emoji: string): number => this.#remove('emojis', emoji)
  reorderEmoji = (from: number, to: number): void => this.#reorder('emojis', from, to)
  resetEmojis = (): void => this.change('emojis', defaultMoodEmojis)

  addLocation = (location: string): boolean => this.#add('locations', location, S.locationExistHint)
  removeLocation = (location: string): number => this.#remove('locations', location)
  reorderLocation = (from: number, to: number): void => this.#reorder('locations', from, to)

  #itemsOf(list: List): string[] {
    return itemsOf(this.state[list])
  }

  /** Adds an item to the user's moods or places, before all others. Returns false if it is empty or already there. */
  #add(list: List, typed: string, existHint: (item: string) => string): boolean {
    if (typed === '') return false
    // Commas separate the stored items, so a comma within an item is replaced by a Chinese one.
    const item = typed.replaceAll(',', '，')
    const items = this.#itemsOf(list)
    if (items.includes(item.trim())) {
      ToastHelper.showToast(existHint(typed))
      return false
    }
    this.change(list, [item, ...items].join(','))
    return true
  }

  /** Removes an item from the user's moods or places. Returns its former index, or -1 if there was no such item. */
  #remove(list: List, item: string): number {
    const items = this.#itemsOf(list)
    const index = items.indexOf(item)
    if (index >= 0) this.change(list, items.toSpliced(index, 1).join(','))
    return index
  }

  #reorder(list: List, from: number, to: number): void {
    const moved = moveVisibleItem(this.#itemsOf(list), () => true, [from, to])
    this.change(list, moved.join(','))
  }
}

export const proConfigStateProvider = notifierProvider('proConfigStateProvider', () => new ProConfigState())

export const emojisProvider = provider<readonly string[]>('emojisProvider', (ref) =>
  itemsOf(ref.watch(proConfigStateProvider).emojis),
)

export const locationsProvider = provider<readonly string[]>('locationsProvider', (ref) =>
  itemsOf(ref.watch(proConfigStateProvider).locations),
)

function itemsOf(list: string): string[] {
  return list === '' ? [] : list.split(',')
}
