import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { orderSettingOf } from '#common/records/home/filter_and_sort_entries.ts'
import { HomeEntryList } from '#common/records/home/home_entry_lists.ts'

/** Lets the user change the order of the list on the home page. The list of starred entries can also be filtered. */
export async function changeHomeOrder(container: ProviderContainer): Promise<void> {
  const config = container.read(homePageStateProvider)
  const home = container.notifier(homePageStateProvider)
  const { homeDiaryType: mode } = config
  const field = orderSettingOf(mode)
  if (mode.type === HomeEntryList.commented) {
    home.changeCommentOrder(await NavigationHelper.changeCommentDiaryOrder(config.commentOrder))
  } else if (mode.type === HomeEntryList.starred) {
    home.changeStarConfig(await NavigationHelper.changeStarDiaryConfig(config.starDiaryConfig))
  } else if (field) {
    home.changeOrder(mode, await NavigationHelper.changeOrder(config[field]))
  }
}
