/*
 * Keeps the editor's toolbar buttons in one stored record, whose `orders` list contains hidden
 * buttons as well. Both edits build a new list and hand it to `change`. A second provider watches
 * the record and reduces it to the ids to show.
 */
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { moveVisibleItem } from '#common/collections/move_visible_item.ts'
import type { FunctionButtonId } from '#common/records/preferences/edit_button_config.ts'

/** Which buttons the editor's toolbar shows, and in which order. */
class ButtonConfigState extends SettingRecordNotifier<'function_button_order_v2'> {
  constructor() {
    super('function_button_order_v2')
  }

  toggleVisible(id: FunctionButtonId): void {
    const toggled = this.state.orders.map((order) =>
      order.id === id ? { ...order, visible: !order.visible } : order,
    )
    this.change('orders', toggled)
  }

  /** Moves a button of the toolbar. The positions in `move` only count the visible buttons. */
  reorder(visibleIds: readonly FunctionButtonId[], move: readonly [from: number, to: number]): void {
    // Only buttons in `visibleIds` take part in the move, and hidden ones keep their index. With A
    // visible, B hidden and C visible, [1, 0] gives C, B, A.
    this.change(
      'orders',
      moveVisibleItem(this.state.orders, ({ id }) => visibleIds.includes(id), move),
    )
  }
}

export const buttonConfigStateProvider = notifierProvider(
  'buttonConfigStateProvider',
  () => new ButtonConfigState(),
  { autoDispose: true },
)

export const visibleFunctionButtonsProvider = provider<readonly FunctionButtonId[]>(
  'visibleFunctionButtonsProvider',
  (ref) => {
    const { orders } = ref.watch(buttonConfigStateProvider)
    // The set keeps the first place of a repeated id, so mood, star, mood becomes mood, star.
    return [...new Set(orders.flatMap(({ id, visible }) => (visible ? id : [])))]
  },
  { autoDispose: true },
)
