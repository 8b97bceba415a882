import { RichTextButtonConfig } from '#common/records/preferences/edit_button_config.ts'
import { TextButtonOrder } from '#common/records/preferences/text_button_order.ts'
import type { KeyValueStore } from './key_value_store.ts'

const key = 'rich_text_button_order_v2'

export const ButtonConfigManager = {
  /**
   * Converts the order of the editor's formatting buttons, which earlier app versions stored as a list of numbers, to the
   * current format.
   */
  initialize(settings: KeyValueStore): void {
    const legacy = settings.get('editor_order')
    if (typeof legacy !== 'string' || settings.get(key) !== null) return
    const orders = TextButtonOrder.fromText(legacy).map((id) => ({ id, visible: true }))
    settings.put(key, RichTextButtonConfig.toJsonText({ version: 2, orders }))
    settings.remove('editor_order')
  },
}
