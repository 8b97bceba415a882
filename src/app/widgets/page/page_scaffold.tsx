import type { ReactNode } from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import styles from './page_scaffold.module.css'

interface Props {
  readonly appBar: ReactNode
  /** Whether the content of the page scrolls by itself, for example a long list or pages with tabs. */
  readonly scrollsItself?: boolean
  /**
   * Whether the page has the lighter background of cards. It is for pages on which the user reads, writes or looks at pictures.
   */
  readonly isPaper?: boolean
  /** Whether there are cards on the page. In dark mode the cards are then lighter than the page. */
  readonly holdsCards?: boolean
  readonly children: ReactNode
}

/** The layout of a page: a bar stays at the top, and everything below it scrolls. */
export function PageScaffold({ appBar, scrollsItself = false, isPaper, holdsCards, children }: Props) {
  return (
    <div className={styles.page} data-paper={isPaper} data-holds-cards={holdsCards}>
      {appBar}
      {scrollsItself ? (
        children
      ) : (
        <div className={styles.content} {...scrollableByKeys}>
          {children}
        </div>
      )}
    </div>
  )
}
