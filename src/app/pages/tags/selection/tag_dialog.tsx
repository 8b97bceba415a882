import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { S } from '#common/texts/s.ts'
import { TagDialogLayout } from './tag_dialog_layout.tsx'
import { UnselectedTags } from './unselected_tags.tsx'

interface Props {
  /** Ids of the selected tags, in the order of selection. */
  readonly chosen: readonly string[]
}

/** Lets the user select any number of tags, and create new ones. Returns the tags in the order of selection. */
export function TagDialog({ chosen: initial }: Props) {
  const tagList = useNotifier(tagListProvider)
  const [chosen, setChosen] = useState(initial)
  const [query, setQuery] = useState('')
  const add = (id: string) => setChosen((ids) => [...ids, id])
  const create = () => {
    const tag = tagList.addTag(query.trim())
    if (!tag) return
    haptics.selectionClick()
    add(tag.id)
    setQuery('')
  }
  return (
    <TagDialogLayout
      title={S.tags}
      hint={S.searchOrDeleteTag}
      query={query}
      onQueryChanged={setQuery}
      onCreate={create}
      multiSelect={{ chosen, onChanged: setChosen }}
    >
      <UnselectedTags query={query} chosen={chosen} onTap={({ id }) => add(id)} />
    </TagDialogLayout>
  )
}
