/*
 * Holds the chosen ids and the search word, and shows the album's remaining tags that match. A tap
 * on an offered tag appends its id to `chosen`, which takes it out of the offer; `TagSheet` gets
 * the same list and can change it.
 */
import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { albumSelectableTagsProvider } from '#app/state/album/album_filter.ts'
import { AppLoading } from '#app/widgets/signs/app_loading.tsx'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { TagPill } from './tag_pill.tsx'
import { TagSheet } from './tag_sheet.tsx'
import styles from './tags.module.css'

interface Props {
  readonly tab: AlbumTabType
  /** The ids of the tags that are chosen already, in their order. */
  readonly chosen: readonly string[]
}

/** Lets people choose among the tags that the album's entries have, the most frequent first. */
export function AlbumTagsSelectorDialog({ tab, chosen: initial }: Props) {
  // The prop is just the starting value: later changes to it don't reach the state.
  const [chosen, setChosen] = useState(initial)
  const [word, setWord] = useState('')
  const add = (id: string) => {
    haptics.selectionClick()
    // Appends, since the order of the ids is the order of selection.
    setChosen([...chosen, id])
  }
  return (
    <TagSheet
      title={S.tagFilter}
      hint={S.searchAlbumTags}
      word={word}
      onType={setWord}
      several={{ chosen, onChanged: setChosen }}
    >
      <OfferedTags tab={tab} word={word} chosen={chosen} onTap={add} />
    </TagSheet>
  )
}

interface OfferedProps extends Props {
  readonly word: string
  readonly onTap: (id: string) => void
}

function OfferedTags({ tab, word, chosen, onTap }: OfferedProps) {
  // The error is checked first, so it shows even if a value is present. No value without an error
  // counts as loading.
  const { status, value } = useWatch(albumSelectableTagsProvider(tab))
  if (status === 'error') return <p className={styles.note}>{S.tagLoadFailed}</p>
  if (!value) return <AppLoading msg="" />
  // " Work " becomes "work" and so matches "Homework". An empty word matches every tag.
  const sought = word.trim().toLowerCase()
  const offered = value.filter(
    ({ tag }) => !chosen.includes(tag.id) && TagMapper.fullTag(tag).toLowerCase().includes(sought),
  )
  // Also shown when the search has no match or all tags are chosen already.
  if (offered.length === 0) return <p className={styles.note}>{S.noMoreAlbumSelectableTags}</p>
  return (
    <div className={styles.run}>
      {offered.map(({ tag, count }) => (
        <TagPill key={tag.id} tag={tag} count={count} onTap={() => onTap(tag.id)} />
      ))}
    </div>
  )
}
