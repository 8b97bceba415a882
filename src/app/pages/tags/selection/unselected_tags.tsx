import { haptics } from '#app/layers/haptics.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { drawerTagListProvider, pinnedTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { searchSelectableTags } from '#common/records/tags/search_selectable_tags.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import styles from './selection.module.css'
import { TagPill } from './tag_pill.tsx'

interface Props {
  /** Search text by which the tags are filtered. An empty one matches all tags. */
  readonly query: string
  /** Ids of the tags that are already selected. They aren't listed. */
  readonly chosen: readonly string[]
  readonly onTap: (tag: Tag) => void
}

/** Lists the tags that can still be selected. Pinned ones come first, and sub-tags follow their parent. */
export function UnselectedTags({ query, chosen, onTap }: Props) {
  const all = useWatch(drawerTagListProvider)
  const pinned = useWatch(pinnedTagListProvider)
  const withArchived = useWatch(diaryConfigStateProvider, ({ showArchivedInOthers }) => showArchivedInOthers)
  const choose = (tag: Tag) => {
    haptics.selectionClick()
    onTap(tag)
  }
  return searchSelectableTags(all, pinned, { word: query, chosen, withArchived }).map((run) => (
    <div key={run.map(({ id }) => id).join()} className={styles.group}>
      {run.map((tag) => (
        <TagPill key={tag.id} tag={tag} onTap={() => choose(tag)} />
      ))}
    </div>
  ))
}
