import { useState } from 'react'
import { useBackAction } from '#app/layers/use_back_action.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'

/**
 * Back leads from a tag's entries to the list from which the person came, and from that to the one that they begin with,
 * however many they have looked at on the way.
 */
export function useListHistory(): void {
  const home = useNotifier(homePageStateProvider)
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const usual = useWatch(diaryConfigStateProvider, (config) => config.defaultHomePageType)
  const [way, setWay] = useState([mode])
  const depth = (list: HomeDiaryType) => (HomeDiaryType.isTag(list) ? 2 : Number(list.type !== usual))
  if (mode !== way.at(-1)) setWay([...way.filter((list) => depth(list) < depth(mode)), mode])
  const goBack = () => {
    const before = way.at(-2)
    if (before) home.update(before, false)
  }
  useBackAction(way.length > 1, goBack)
  useBackAction(way.length > 2, goBack)
}
