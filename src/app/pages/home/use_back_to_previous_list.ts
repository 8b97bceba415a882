import { useState } from 'react'
import { useBackOnHomePage } from '#app/layers/use_back_on_home_page.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'

/**
 * Makes Back return from a tag's list to the list before it, and from there to the default list, however many lists the user
 * has opened in between.
 */
export function useBackToPreviousList(): void {
  const home = useNotifier(homePageStateProvider)
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const defaultType = useWatch(diaryConfigStateProvider, (config) => config.defaultHomePageType)
  const [visited, setVisited] = useState([mode])
  const depth = (list: HomeDiaryType) => (HomeDiaryType.isTag(list) ? 2 : Number(list.type !== defaultType))
  if (mode !== visited.at(-1)) setVisited([...visited.filter((list) => depth(list) < depth(mode)), mode])
  const goBack = () => {
    const previous = visited.at(-2)
    if (previous) home.update(previous, false)
  }
  useBackOnHomePage(visited.length > 1, goBack)
  useBackOnHomePage(visited.length > 2, goBack)
}
