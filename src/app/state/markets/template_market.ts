import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { CoreAnswer } from '#app/state/core_answer.ts'
import type { MarketTemplate } from '#common/records/markets/market_template.ts'

type Shelf = 'approved' | 'waiting'

/** Templates that the server lists. */
export class TemplateMarketList extends CoreAnswer<readonly MarketTemplate[]> {
  constructor(shelf: Shelf) {
    super([], () => core.vomoNetwork.getTemplateList(shelf))
  }

  /** What was reviewed waits no more. */
  remove(uid: string): void {
    this.state = AsyncValue.value((this.state.value ?? []).filter((template) => template.uid !== uid))
  }
}

export const templateMarketProvider = family((shelf: Shelf) =>
  asyncNotifierProvider('templateMarketProvider', () => new TemplateMarketList(shelf), { autoDispose: true }),
)
