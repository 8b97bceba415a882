import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import styles from './chip.module.css'

/** Label for a tag of an entry. A setting decides whether it also shows the name of the parent tag. */
export function DiaryCardTag({ tag }: { readonly tag: Tag }) {
  const showsParent = useWatch(diaryConfigStateProvider, ({ showFirstLevelTag }) => showFirstLevelTag)
  return (
    <span className={`${styles.chip} ${styles.tag}`}>
      <span className={styles.words}>#{showsParent ? TagMapper.fullTag(tag) : tag.tag}</span>
    </span>
  )
}
