import type { UIEvent } from 'react'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/** More entries are loaded when the loaded ones fill at most this many screens below the visible part. */
const screensAhead = 3

/** Returns a scroll listener that loads more entries before the user reaches the end of the list. */
export function useInfiniteScroll() {
  const list = useNotifier(homeDiaryListProvider)
  const loadMore = useSingleRun(() => list.loadMore())
  return ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    if (scrollHeight - scrollTop <= (screensAhead + 1) * clientHeight) loadMore()
  }
}
