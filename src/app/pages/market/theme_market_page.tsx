/*
 * Shows the market's themes in tabs, each with its own list from the provider of that tab's type.
 * One search word filters the lists of all tabs, and the last tab, for reviews, is there only for
 * reviewers. The tab bar and the pages are both built from the same filtered array and share the
 * selected index, so a title and its page stay at the same position.
 */
import { useEffect, useState } from 'react'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { useCanReviewMarketSubmissions } from '#app/state/account/use_can_review_market_submissions.ts'
import { themeMarketProvider } from '#app/state/markets/theme_and_template_markets.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { useAppBarSearch } from '#app/widgets/page/use_app_bar_search.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { MarketThemeList } from '#common/records/markets/market_theme.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'
import { MarketList } from './market_list.tsx'
import { ThemeMarketItemView } from './theme_market_item_view.tsx'

/**
 * The type in each pair chooses the provider, the text is the tab's title. The const assertion
 * keeps the types literal, and satisfies checks them against MarketThemeList.
 */
const tabs = () =>
  [
    ['recommended', S.recommendTab],
    ['recent', S.recentTab],
    ['all', S.allTab],
    ['review', S.reviewTab],
  ] as const satisfies (readonly [MarketThemeList, string])[]

/** Market page with themes shared by other users. */
export function ThemeMarketPage() {
  // An index into the tabs shown, not into all of them. Because 'review' comes last, 0 to 2 mean
  // the same tabs whether or not it is shown.
  const [selected, select] = useState(0)
  const search = useAppBarSearch(S.themeMarket, S.themeSearchHint)
  const canReview = useCanReviewMarketSubmissions()
  // Loads the user's own themes, because the market offers to apply a theme that the user already has, instead of adding it.
  const own = useNotifier(themeColorsProvider)
  // An effect may return only a cleanup function or nothing, so void drops the promise of the
  // refresh.
  useEffect(() => void own.refresh(), [own])

  // Without the right to review, three tabs remain: recommended, recent and all.
  const shown = tabs().filter(([type]) => type !== 'review' || canReview)
  const bar = (
    <>
      <VomoAppBar
        title={search.title}
        actions={
          <>
            {search.button}
            <PageHelpButton name="themeMarketHelp" />
          </>
        }
      />
      <VomoTabBar tabs={shown.map(([, title]) => title)} selected={selected} onSelect={select} />
    </>
  )
  // Only 'all' can load more. The search covers the themes loaded so far in each tab, by name or
  // author and with exact case, and an empty word lets all of them through. In the 'review' tab
  // the items are drawn with isReview, which swaps the button to add or apply for those of the
  // reviewer.
  return (
    <PageScaffold appBar={bar} scrollsItself>
      <TabPages
        selected={selected}
        onSelect={select}
        pages={shown.map(([type]) => (
          <MarketList key={type} provider={themeMarketProvider(type)} canLoadMore={type === 'all'}>
            {(themes) => (
              <div className={styles.grid}>
                {themes
                  .filter(({ name, author }) => name.includes(search.word) || author.includes(search.word))
                  .map((theme, index) => (
                    <ThemeMarketItemView
                      // biome-ignore lint/suspicious/noArrayIndexKey: the server may list one twice, or without an id
                      key={`${theme.uid} ${index}`}
                      item={theme}
                      isReview={type === 'review'}
                    />
                  ))}
              </div>
            )}
          </MarketList>
        ))}
      />
    </PageScaffold>
  )
}
