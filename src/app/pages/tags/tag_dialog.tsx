import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { S } from '#common/texts/s.ts'
import { TagSheet } from './tag_sheet.tsx'
import { UnselectedTags } from './unselected_tags.tsx'

interface Props {
  /** The ids of the tags that are chosen already, in their order. */
  readonly chosen: readonly string[]
}

/** Lets people choose any number of tags, and make new ones. It answers them in the order in which they were chosen. */
export function TagDialog({ chosen: initial }: Props) {
  const tagList = useNotifier(tagListProvider)
  const [chosen, setChosen] = useState(initial)
  const [word, setWord] = useState('')
  const add = (id: string) => setChosen((ids) => [...ids, id])
  const create = () => {
    const tag = tagList.addTag(word.trim())
    if (!tag) return
    haptics.selectionClick()
    add(tag.id)
    setWord('')
  }
  return (
    <TagSheet
      title={S.tags}
      hint={S.searchOrDeleteTag}
      word={word}
      onType={setWord}
      onCreate={create}
      several={{ chosen, onChanged: setChosen }}
    >
      <UnselectedTags word={word} chosen={chosen} onTap={({ id }) => add(id)} />
    </TagSheet>
  )
}
