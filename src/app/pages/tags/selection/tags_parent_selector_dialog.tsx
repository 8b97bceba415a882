/*
 * Lists the tags that can become the parent of the given tag, one row for each. A tap closes the
 * dialog and hands the tapped tag to `NavigationHelper.pop` as the answer, so the move itself is
 * left to the caller.
 */
import { HashIcon } from '@phosphor-icons/react/Hash'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { level1TagListProvider } from '#app/state/tags/first_level_tags_with_children.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppBottomPopupTitle } from '#app/widgets/sheets/sheet_title.tsx'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import styles from './selection.module.css'

/** Asks for the parent of a tag: the first-level tag below which the tag is moved. */
export function TagsParentSelectorDialog({ tag }: { readonly tag: Tag }) {
  // A tag can't be its own parent, and a tag that has a parent can't take sub-tags here. With A, B
  // and B's sub-tag C in the list, the dialog for A offers just B.
  const parents = useWatch(level1TagListProvider).filter(
    (parent) => parent.id !== tag.id && !TagMapper.hasParent(parent),
  )
  return (
    <div className={styles.sheet}>
      <AppBottomPopupTitle title={S.selectFirstLevelTag} />
      <AppSection>
        {parents.map((parent) => (
          <AppListTile
            key={parent.id}
            title={parent.tag}
            leading={<HashIcon size={22} />}
            trailing={false}
            onTap={() => NavigationHelper.pop(parent)}
          />
        ))}
      </AppSection>
      <AppSafeBottomSpace height={8} />
    </div>
  )
}
