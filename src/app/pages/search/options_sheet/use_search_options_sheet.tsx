import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import type { SearchInfo } from '#common/records/search/search_info.ts'
import { SearchFilterConfigView } from './search_filter_config_view.tsx'

/** Returns a function that opens the sheet with search options, and searches when the user confirms them. */
export function useSearchOptionsSheet(): () => Promise<void> {
  const container = useContainer()
  return async () => {
    const sheet = <SearchFilterConfigView info={container.read(searchInfoStateProvider)} />
    const chosen = await NavigationHelper.showBottomDialog<SearchInfo>(sheet, { halfScreen: true })
    if (chosen) container.notifier(searchInfoStateProvider).updateToReSearch(chosen)
  }
}
