import { AsyncValue } from '#app/providers/async_value.ts'
import { CoreAnswer } from '#app/state/core_answer.ts'

/** What the server of a market lists. */
export class MarketList<Item extends { readonly uid: string }> extends CoreAnswer<readonly Item[]> {
  constructor(ask: () => Promise<readonly Item[]>) {
    super([], ask)
  }

  /** What was reviewed waits no more. */
  remove(uid: string): void {
    this.state = AsyncValue.value((this.state.value ?? []).filter((item) => item.uid !== uid))
  }
}
