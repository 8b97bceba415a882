import type { ReactNode, Ref } from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import styles from './scrollable_screenshot_container.module.css'

interface Props {
  /** Receives the element that `DiaryHelper` turns into a picture: the whole content, even if only a part is visible. */
  readonly ref: Ref<HTMLDivElement>
  /** Whether content that is lower than the page is centred vertically. */
  readonly isCentered?: boolean
  /** Space in px above and below the content. It isn't part of the captured picture. */
  readonly inset?: number
  readonly children: ReactNode
}

/** Shows content that the user can share as a picture, and lets the user scroll it. */
export function ScrollableScreenshotContainer({ ref, isCentered = false, inset = 0, children }: Props) {
  return (
    <div
      className={styles.container}
      data-centered={isCentered}
      style={{ paddingBlock: inset }}
      {...scrollableByKeys}
    >
      <div ref={ref} className={styles.content}>
        {children}
      </div>
    </div>
  )
}
