import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { moveAmong } from '#common/collections/move_among.ts'
import {
  RichTextButtonConfig,
  type RichTextButtonId,
} from '#common/records/preferences/edit_button_config.ts'
import { RichTextOrder } from '#common/records/preferences/rich_text_order.ts'

const key = 'editor_order'

/** The order in which the buttons for words stand. */
export class RichEditorOrders extends Notifier<readonly RichTextButtonId[]> {
  build(): readonly RichTextButtonId[] {
    const chosen = KVHelper.get(key)
    if (chosen) return RichTextOrder.fromText(String(chosen))
    // Where the core has put the order that an earlier version had.
    const { orders } = RichTextButtonConfig.salvage(
      String(KVHelper.get('rich_text_button_order_v2') ?? ''),
    ).record
    return RichTextOrder.whole(orders.map(({ id }) => id))
  }

  /** Moves one among those of them that the person sees. */
  reorderRichEditor(seen: readonly RichTextButtonId[], way: readonly [from: number, to: number]): void {
    this.state = moveAmong(this.state, (id) => seen.includes(id), way)
    void KVHelper.put(key, RichTextOrder.toText(this.state))
  }
}

export const richEditorOrdersProvider = notifierProvider(
  'richEditorOrdersProvider',
  () => new RichEditorOrders(),
  { autoDispose: true },
)
