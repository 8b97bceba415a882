/*
 * Keeps a separate list of templates for each shelf, approved or waiting, and fetches it from the
 * core by shelf name.
 */
import { core } from '#app/bridge/core.ts'
import { asyncNotifierProvider, family } from '#app/providers/provider.ts'
import { MarketList } from './market_list.ts'

export const templateMarketProvider = family((shelf: 'approved' | 'waiting') =>
  asyncNotifierProvider(
    'templateMarketProvider',
    () => new MarketList(() => core.vomoNetwork.getTemplateList(shelf)),
    { autoDispose: true },
  ),
)
