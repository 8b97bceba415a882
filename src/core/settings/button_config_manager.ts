import { RichTextButtonConfig } from '#common/records/preferences/edit_button_config.ts'
import { RichTextOrder } from '#common/records/preferences/rich_text_order.ts'
import type { KeyValueStore } from './key_value_store.ts'

const key = 'rich_text_button_order_v2'

export const ButtonConfigManager = {
  /** Earlier versions had the order of the buttons for words only as a row of numbers. It moves into a record, once. */
  initialize(settings: KeyValueStore): void {
    const legacy = settings.get('editor_order')
    if (typeof legacy !== 'string' || settings.get(key) !== null) return
    const orders = RichTextOrder.fromText(legacy).map((id) => ({ id, visible: true }))
    settings.put(key, RichTextButtonConfig.toJsonText({ version: 2, orders }))
    settings.remove('editor_order')
  },
}
