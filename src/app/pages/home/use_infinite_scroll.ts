import type { UIEvent } from 'react'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/** The next page is loaded when at most this many screens of cards are left. */
const screensAhead = 3

/** Returns a scroll listener that loads the list's next page before the user reaches the end. */
export function useInfiniteScroll() {
  const list = useNotifier(homeDiaryListProvider)
  const loadMore = useSingleRun(() => list.loadMore())
  return ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    if (scrollHeight - scrollTop <= (screensAhead + 1) * clientHeight) loadMore()
  }
}
