import { KVHelper } from '#app/bridge/kv_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'
import { moveVisibleItem } from '#common/collections/move_visible_item.ts'
import {
  RichTextButtonConfig,
  type RichTextButtonId,
} from '#common/records/preferences/edit_button_config.ts'
import { TextButtonOrder } from '#common/records/preferences/text_button_order.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'

/** Order of the text formatting buttons. */
class RichEditorOrders extends SettingNotifier<readonly RichTextButtonId[]> {
  protected toStored = TextButtonOrder.toText

  constructor() {
    super('editor_order')
  }

  protected fromStored(stored: SettingValue | undefined): readonly RichTextButtonId[] {
    if (stored) return TextButtonOrder.fromText(String(stored))
    // The core converts the order from an earlier app version and stores it under this key.
    const oldOrder = String(KVHelper.get('rich_text_button_order_v2') ?? '')
    return TextButtonOrder.complete(RichTextButtonConfig.salvage(oldOrder).record.orders.map(({ id }) => id))
  }

  /** Moves a button for a text format. The positions in `move` only count the visible buttons. */
  reorderRichEditor(
    visibleIds: readonly RichTextButtonId[],
    move: readonly [from: number, to: number],
  ): void {
    void this.replace(moveVisibleItem(this.state, (id) => visibleIds.includes(id), move))
  }
}

export const richEditorOrdersProvider = notifierProvider(
  'richEditorOrdersProvider',
  () => new RichEditorOrders(),
  { autoDispose: true },
)
