/*
 * Lets the user build an ordered list of tag ids from the tags that the album offers. The dialog
 * owns the list and the query: `SelectableTags` adds ids, and `TagDialogLayout` shows the selected
 * tags and removes them by way of `onChanged`. The layout's check mark then returns the tags, so
 * this dialog has no closing code.
 */
import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { albumSelectableTagsProvider } from '#app/state/album/album_filter.ts'
import { AppLoading } from '#app/widgets/feedback/spinner_with_message.tsx'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import styles from './selection.module.css'
import { TagDialogLayout } from './tag_dialog_layout.tsx'
import { TagPill } from './tag_pill.tsx'

interface Props {
  readonly tab: AlbumTabType
  /** Ids of the selected tags, in the order of selection. */
  readonly chosen: readonly string[]
}

/** Lets the user select tags to filter the album. Offers the tags of entries with media, the most frequent first. */
export function AlbumTagsSelectorDialog({ tab, chosen: initial }: Props) {
  // Works on its own copy of the selection, so closing the dialog without the check mark leaves
  // the caller's list as it was.
  const [chosen, setChosen] = useState(initial)
  const [query, setQuery] = useState('')
  const add = (id: string) => {
    haptics.selectionClick()
    // Builds a new array, as React skips the update when it gets the same one again.
    setChosen([...chosen, id])
  }
  return (
    <TagDialogLayout
      title={S.tagFilter}
      hint={S.searchAlbumTags}
      query={query}
      onQueryChanged={setQuery}
      multiSelect={{ chosen, onChanged: setChosen }}
    >
      <SelectableTags tab={tab} query={query} chosen={chosen} onTap={add} />
    </TagDialogLayout>
  )
}

interface OfferedProps extends Props {
  readonly query: string
  readonly onTap: (id: string) => void
}

function SelectableTags({ tab, query, chosen, onTap }: OfferedProps) {
  // `value` is missing until the tags have loaded, and an error takes precedence over it.
  const { status, value } = useWatch(albumSelectableTagsProvider(tab))
  if (status === 'error') return <p className={styles.note}>{S.tagLoadFailed}</p>
  if (!value) return <AppLoading msg="" />
  const lowerCaseQuery = query.trim().toLowerCase()
  // Filtering keeps the provider's order. With the query " Trip ", "Road trip" is offered unless
  // its id is in `chosen`; a blank query filters by selection alone.
  const offered = value.filter(
    ({ tag }) => !chosen.includes(tag.id) && TagMapper.fullTag(tag).toLowerCase().includes(lowerCaseQuery),
  )
  // Empty can mean no tags at all, all of them selected, or no match for the query.
  if (offered.length === 0) return <p className={styles.note}>{S.noMoreAlbumSelectableTags}</p>
  return (
    <div className={styles.group}>
      {offered.map(({ tag, count }) => (
        <TagPill key={tag.id} tag={tag} count={count} onTap={() => onTap(tag.id)} />
      ))}
    </div>
  )
}
