import type { ReactNode } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import type { AsyncValue } from '#app/providers/async_value.ts'
import type { NotifierProvider } from '#app/providers/provider.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { type Pulled, PullToRefresh } from '#app/widgets/lists/pull_to_refresh.tsx'
import { QueryView } from '#app/widgets/signs/query_view.tsx'
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'

interface Refreshing {
  refresh(): Promise<void>
  loadMore?(): Promise<void>
}

interface Props<Ware> {
  readonly provider: NotifierProvider<AsyncValue<readonly Ware[]>, Refreshing>
  /** Whether a pull at the end brings more. */
  readonly goesOn?: boolean
  readonly nothing?: ReactNode
  readonly children: (wares: readonly Ware[]) => ReactNode
}

/** What a market's server has answered: it can be pulled, and says in one line why there is nothing. */
export function MarketList<Ware>({ provider, goesOn = false, nothing = null, children }: Props<Ware>) {
  const container = useContainer()
  const answer = useWatch(provider)
  const list = container.notifier(provider)
  const complain = (error: unknown) => ToastHelper.showToast(S.loadFailedWithError(errorText(error)))
  const above: Pulled = {
    texts: [S.pullDownToRefresh, S.releaseToRefresh],
    async run() {
      await list.refresh()
      const { status, error } = container.read(provider)
      if (status === 'error') complain(error)
    },
  }
  const below: Pulled = {
    texts: [S.pullUpToLoadMore, S.releaseToLoadMore],
    run: () => list.loadMore?.().catch(complain),
  }
  return (
    <div className={styles.pulled}>
      <PullToRefresh above={above} below={goesOn ? below : undefined}>
        <div className={styles.scroll} {...scrollsByKeys}>
          <QueryView answer={answer} nothing={nothing} onRetry={() => void list.refresh()}>
            {children}
          </QueryView>
        </div>
      </PullToRefresh>
    </div>
  )
}
