import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { CoreQuery } from '#app/state/core_query.ts'
import type { MarketTheme, MarketThemeList } from '#common/records/markets/market_theme.ts'

class MarketList<Item extends { readonly uid: string }> extends CoreQuery<readonly Item[]> {
  constructor(ask: () => Promise<readonly Item[]>) {
    super([], ask)
  }

  /** Removes an item from the list after it was reviewed. */
  remove(uid: string): void {
    this.state = AsyncValue.value((this.state.value ?? []).filter((item) => item.uid !== uid))
  }
}

export const templateMarketProvider = family((shelf: 'approved' | 'waiting') =>
  asyncNotifierProvider(
    'templateMarketProvider',
    () => new MarketList(() => core.vomoNetwork.getTemplateList(shelf)),
    { autoDispose: true },
  ),
)

/** The themes in the market. The server returns them page by page. */
class ThemeMarketList extends MarketList<MarketTheme> {
  readonly #type: MarketThemeList
  /** Number of the last loaded page. An empty page doesn't count, so it is requested again next time. */
  #page = 1

  constructor(type: MarketThemeList) {
    super(() => core.vomoNetwork.getThemeList(type, 1))
    this.#type = type
  }

  override async refresh(): Promise<void> {
    this.#page = 1
    await super.refresh()
  }

  async loadMore(): Promise<void> {
    const next = this.#page + 1
    const more = await core.vomoNetwork.getThemeList(this.#type, next)
    if (more.length === 0) return
    this.#page = next
    this.state = AsyncValue.value([...(this.state.value ?? []), ...more])
  }
}

export const themeMarketProvider = family((type: MarketThemeList) =>
  asyncNotifierProvider('themeMarketProvider', () => new ThemeMarketList(type), { autoDispose: true }),
)
