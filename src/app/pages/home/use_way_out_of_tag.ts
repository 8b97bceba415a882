import { useState } from 'react'
import { useUndoneByBack } from '#app/layers/undone_by_back.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'

/** Back leads from a tag's entries to the list from which the person came, however many tags they have looked at. */
export function useWayOutOfTag(): void {
  const home = useNotifier(homePageStateProvider)
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const isTag = HomeDiaryType.isTag(mode)
  const [before, setBefore] = useState(isTag ? undefined : mode)
  if (!isTag && mode !== before) setBefore(mode)
  useUndoneByBack(isTag && before !== undefined, () => before && home.update(before, false))
}
