/*
 * Draws the edited entry's tags below its text, and takes a tag off the entry after a long press.
 * The removal goes to the entry's own notifier, while the tags shown come from a separate
 * provider.
 */
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editTagsProvider } from '#app/state/editing/tags_of_edited_entry.ts'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import styles from './place_stars_tags_and_media.module.css'

/** Shows the tags of the entry that is being edited. A long press removes a tag. */
export function EditTagsList() {
  const tags = useWatch(editTagsProvider)
  // Without tags this is `false`, which React renders as nothing, so no empty box takes up space.
  return (
    tags.length > 0 && (
      <div className={styles.tags}>
        {tags.map((tag) => (
          <EditTag key={tag.id} tag={tag} />
        ))}
      </div>
    )
  )
}

/**
 * A component of its own because useTaps is a hook: called in the loop above, the number of hooks
 * would change with the number of tags.
 */
function EditTag({ tag }: { readonly tag: Tag }) {
  const info = useNotifier(diaryEditInfoProvider)
  const taps = useTaps({
    onLongPress() {
      haptics.selectionClick()
      info.removeTag(tag.id)
    },
  })
  return (
    <span className={styles.tag} {...taps}>
      <DiaryCardTag tag={tag} />
    </span>
  )
}
