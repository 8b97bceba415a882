/*
 * Draws one tag as a toggle button. The pill keeps no state of its own: the caller decides through
 * `isChosen` whether it looks pressed, and has to react to `onTap`.
 */
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import styles from './selection.module.css'

interface Props {
  readonly tag: Tag
  readonly isChosen?: boolean
  /** Number of photos and other media with this tag. */
  readonly count?: number
  readonly onTap: () => void
}

/**
 * A `count` of 0 is still shown, because the number is left out just for undefined.
 */
export function TagPill({ tag, isChosen = false, count, onTap }: Props) {
  const isWhole = useWatch(diaryConfigStateProvider, ({ showFirstLevelTag }) => showFirstLevelTag)
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      className={`${styles.pill} ${isChosen ? styles.isChosen : ''}`}
      onClick={onTap}
    >
      {isWhole ? TagMapper.fullTag(tag) : tag.tag}
      {count !== undefined && <span className={styles.count}>{count}</span>}
    </button>
  )
}
