import type { ReactNode, Ref } from 'react'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import styles from './scrollable_screenshot_container.module.css'

interface Props {
  /** Gets what `DiaryHelper` makes a picture of: the content as a whole, however much of it is in sight. */
  readonly ref: Ref<HTMLDivElement>
  /** Content that is lower than the page stands in its middle. */
  readonly isCentered?: boolean
  /** Above and below the content, and not in the picture. */
  readonly inset?: number
  readonly children: ReactNode
}

/** Shows what is to become a picture, and scrolls it. */
export function ScrollableScreenshotContainer({ ref, isCentered = false, inset = 0, children }: Props) {
  return (
    <div
      className={styles.container}
      data-centered={isCentered}
      style={{ paddingBlock: inset }}
      {...scrollsByKeys}
    >
      <div ref={ref} className={styles.content}>
        {children}
      </div>
    </div>
  )
}
