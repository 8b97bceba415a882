/*
 * Connects a list provider to pull gestures and to the view of its current answer. Pulling at the
 * top refreshes, and pulling at the end loads more if the caller allows it. The two actions learn
 * of a failure in different ways: a refresh is judged by the provider's state afterwards, loading
 * more by a rejected promise.
 */
import type { ReactNode } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import type { AsyncValue } from '#app/providers/async_value.ts'
import type { NotifierProvider } from '#app/providers/provider.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { type PullAction, PullToRefresh } from '#app/widgets/lists/pull_to_refresh.tsx'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'

interface Refreshing {
  refresh(): Promise<void>
  /**
   * Optional, so that a list without further pages can use the same component.
   */
  loadMore?(): Promise<void>
}

interface Props<Item> {
  readonly provider: NotifierProvider<AsyncValue<readonly Item[]>, Refreshing>
  /** Whether the user can load more items by pulling at the end of the list. */
  readonly canLoadMore?: boolean
  readonly nothing?: ReactNode
  readonly children: (items: readonly Item[]) => ReactNode
}

/** A list of themes or templates from the market's server. The user can refresh it by pulling. */
export function MarketList<Item>({ provider, canLoadMore = false, nothing = null, children }: Props<Item>) {
  const container = useContainer()
  const answer = useWatch(provider)
  const list = container.notifier(provider)
  const showError = (error: unknown) =>
    ToastHelper.showToast(S.loadFailedWithError(localizedErrorText(error)))
  const above: PullAction = {
    texts: [S.pullDownToRefresh, S.releaseToRefresh],
    // The state is read from the container again after the refresh, because `answer` still holds
    // the value from the render that created this function.
    async run() {
      await list.refresh()
      const { status, error } = container.read(provider)
      if (status === 'error') showError(error)
    },
  }
  const below: PullAction = {
    texts: [S.pullUpToLoadMore, S.releaseToLoadMore],
    // If the notifier has no `loadMore`, the whole chain including `catch` is skipped and the pull
    // does nothing.
    run: () => list.loadMore?.().catch(showError),
  }
  // The retry button calls `refresh` directly, so a failed retry shows no toast from here.
  return (
    <div className={styles.pulled}>
      <PullToRefresh above={above} below={canLoadMore ? below : undefined}>
        <div className={styles.scroll} {...scrollableByKeys}>
          <QueryView answer={answer} nothing={nothing} onRetry={() => void list.refresh()}>
            {children}
          </QueryView>
        </div>
      </PullToRefresh>
    </div>
  )
}
