import type { UIEvent } from 'react'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/** Screens of cards that are still to come when the next page is fetched. */
const ahead = 3

/** Fetches the list's next page before somebody who scrolls has reached the end of this one. */
export function useLoadAhead() {
  const list = useNotifier(homeDiaryListProvider)
  const loadMore = useSingleRun(() => list.loadMore())
  return ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    if (scrollHeight - scrollTop <= (ahead + 1) * clientHeight) loadMore()
  }
}
