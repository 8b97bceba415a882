import type { ReactNode } from 'react'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import styles from './page_scaffold.module.css'

interface Props {
  readonly appBar: ReactNode
  /** What stands below the bar scrolls by itself: a long list, pages with tabs. */
  readonly scrollsItself?: boolean
  /** As light as the cards are: where one reads, writes or looks at pictures. */
  readonly isPaper?: boolean
  /** Cards lie on it: in the dark they are lighter than their page. */
  readonly holdsCards?: boolean
  readonly children: ReactNode
}

/** A page: its bar stays, everything below it scrolls. */
export function PageScaffold({ appBar, scrollsItself = false, isPaper, holdsCards, children }: Props) {
  return (
    <div className={styles.page} data-paper={isPaper} data-holds-cards={holdsCards}>
      {appBar}
      {scrollsItself ? (
        children
      ) : (
        <div className={styles.content} {...scrollsByKeys}>
          {children}
        </div>
      )}
    </div>
  )
}
