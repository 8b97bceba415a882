/*
 * Holds the themes of one `type` as a single growing list. The query handed to the base class asks
 * for page 1, `loadMore` appends the page after `#page`, and `remove` drops a theme locally
 * without asking the server. `refresh` sets `#page` back to 1.
 */
import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { CoreAnswer } from '#app/state/core_answer.ts'
import type { MarketTheme, ThemeType } from '#common/records/markets/market_theme.ts'

/** Themes that the server lists, page by page. */
export class ThemeMarketList extends CoreAnswer<readonly MarketTheme[]> {
  readonly #type: ThemeType
  /** The last one that held anything. */
  #page = 1

  constructor(type: ThemeType) {
    super([], () => core.vomoNetwork.getThemeList(type, 1))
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
    // Moves on only after a page with content: if page 3 comes back empty, `#page` stays 2 and the
    // next call asks for 3 again.
    this.#page = next
    this.state = AsyncValue.value([...(this.state.value ?? []), ...more])
  }

  /** What was reviewed waits no more. */
  remove(uid: string): void {
    this.state = AsyncValue.value((this.state.value ?? []).filter((theme) => theme.uid !== uid))
  }
}

export const themeMarketProvider = family((type: ThemeType) =>
  asyncNotifierProvider('themeMarketProvider', () => new ThemeMarketList(type), { autoDispose: true }),
)
