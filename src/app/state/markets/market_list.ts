import { AsyncValue } from '#app/providers/async_value.ts'
import { CoreQuery } from '#app/state/core_query.ts'

/** The items that the server of a market lists. */
export class MarketList<Item extends { readonly uid: string }> extends CoreQuery<readonly Item[]> {
  constructor(ask: () => Promise<readonly Item[]>) {
    super([], ask)
  }

  /** Removes an item from the list after it was reviewed. */
  remove(uid: string): void {
    this.state = AsyncValue.value((this.state.value ?? []).filter((item) => item.uid !== uid))
  }
}
