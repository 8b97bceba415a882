import { DividerView } from '#app/editor/divider_view.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import styles from './dividers.module.css'

interface Props {
  readonly content: string
  /** Whether the user has created this divider. Then it is shown as typed and isn't repeated. */
  readonly isOwn?: boolean
  readonly onLongPress?: () => void
}

const repetitions = Array.from({ length: 12 }, (_, index) => index)

/** Preview of a divider. A tap closes the sheet and returns the divider. */
export function DividerOption({ content, isOwn = false, onLongPress }: Props) {
  const taps = useTaps({ onTap: () => NavigationHelper.pop(content), onLongPress })
  return (
    <button type="button" className={styles.row} aria-label={content} {...taps}>
      {content === '---' || content === '-' ? (
        <DividerView value={content} />
      ) : isOwn ? (
        <span className={styles.words}>{content}</span>
      ) : (
        repetitions.map((each) => <span key={each}>{content}</span>)
      )}
    </button>
  )
}
