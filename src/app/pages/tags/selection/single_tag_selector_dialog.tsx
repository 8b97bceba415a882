/*
 * Searches the tags and returns the tapped one by closing the dialog. Without `multiSelect`, the
 * layout leaves out the list of selected tags and the clear and confirm buttons, and doesn't focus
 * the search field.
 */
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { TagDialogLayout, tagSelectorPageName } from './tag_dialog_layout.tsx'
import { UnselectedTags } from './unselected_tags.tsx'

/** Lets the user choose a single tag. The first tap returns it. */
export function SingleTagSelectorDialog() {
  const [query, setQuery] = useState('')
  return (
    <TagDialogLayout title={S.tags} hint={S.searchTags} query={query} onQueryChanged={setQuery}>
      <UnselectedTags
        query={query}
        chosen={[]}
        onTap={(tag) => NavigationHelper.dismissTopDialog(tagSelectorPageName, tag)}
      />
    </TagDialogLayout>
  )
}
