/*
 * Keeps just the search word; a tapped tag closes the dialog as its result. `chosen` is empty
 * because nothing stays selected here, so no tag is held back from the list.
 */
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { TagSheet, tagSelector } from './tag_sheet.tsx'
import { UnselectedTags } from './unselected_tags.tsx'

/** Lets people choose a single tag: the first tap answers it. */
export function OneTagDialog() {
  const [word, setWord] = useState('')
  return (
    <TagSheet title={S.tags} hint={S.searchTags} word={word} onType={setWord}>
      <UnselectedTags
        word={word}
        chosen={[]}
        onTap={(tag) => NavigationHelper.dismissTopDialog(tagSelector, tag)}
      />
    </TagSheet>
  )
}
