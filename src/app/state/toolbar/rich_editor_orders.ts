import { KVHelper } from '#app/bridge/kv_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { StoredNotifier } from '#app/state/stored_notifier.ts'
import { moveVisibleItem } from '#common/collections/move_visible_item.ts'
import {
  RichTextButtonConfig,
  type RichTextButtonId,
} from '#common/records/preferences/edit_button_config.ts'
import { RichTextOrder } from '#common/records/preferences/rich_text_order.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'

/** The order in which the buttons for words stand. */
class RichEditorOrders extends StoredNotifier<readonly RichTextButtonId[]> {
  protected toStored = RichTextOrder.toText

  constructor() {
    super('editor_order')
  }

  protected fromStored(stored: SettingValue | undefined): readonly RichTextButtonId[] {
    if (stored) return RichTextOrder.fromText(String(stored))
    // Where the core has put the order that an earlier version had.
    const earlier = String(KVHelper.get('rich_text_button_order_v2') ?? '')
    return RichTextOrder.whole(RichTextButtonConfig.salvage(earlier).record.orders.map(({ id }) => id))
  }

  /** Moves one among those of them that the person sees. */
  reorderRichEditor(seen: readonly RichTextButtonId[], way: readonly [from: number, to: number]): void {
    void this.replace(moveVisibleItem(this.state, (id) => seen.includes(id), way))
  }
}

export const richEditorOrdersProvider = notifierProvider(
  'richEditorOrdersProvider',
  () => new RichEditorOrders(),
  { autoDispose: true },
)
