import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { albumSelectableTagsProvider } from '#app/state/album/album_filter.ts'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { AppLoading } from '#app/widgets/signs/app_loading.tsx'
import type { AlbumTabType } from '#common/records/media/album_owner.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { tagSelector } from './tag_dialog.tsx'
import { TagPill } from './tag_pill.tsx'
import styles from './tags.module.css'

interface Props {
  readonly tab: AlbumTabType
  /** The ids of the tags that are chosen already, in their order. */
  readonly chosen: readonly string[]
}

/** Lets people choose among the tags that the album's entries have, the most frequent first. */
export function AlbumTagsSelectorDialog({ tab, chosen: initial }: Props) {
  const { titleId } = useLayer()
  const tagById = useWatch(tagByIdProvider)
  const [chosen, setChosen] = useState(initial)
  const [word, setWord] = useState('')
  const tags = chosen.flatMap((id) => tagById.get(id) ?? [])
  const choose = (next: readonly string[]) => {
    haptics.selectionClick()
    setChosen(next)
  }
  return (
    <section id={titleId} aria-label={S.tagFilter} className={styles.dialog}>
      <div className={styles.search}>
        <input
          className={styles.field}
          value={word}
          placeholder={S.searchAlbumTags}
          aria-label={S.searchAlbumTags}
          enterKeyHint="search"
          // biome-ignore lint/a11y/noAutofocus: a diary may have hundreds of tags
          autoFocus
          onChange={({ currentTarget }) => setWord(currentTarget.value)}
        />
      </div>
      <div className={styles.tags} {...scrollsByKeys}>
        <h2 className={styles.caption}>{S.selectedTag}</h2>
        <div className={`${styles.run} ${styles.chosen}`}>
          {tags.map((tag) => (
            <TagPill
              key={tag.id}
              tag={tag}
              isChosen
              onTap={() => choose(chosen.filter((id) => id !== tag.id))}
            />
          ))}
        </div>
        <h2 className={styles.caption}>{S.unselectedTag}</h2>
        <OfferedTags tab={tab} word={word} chosen={chosen} onTap={(id) => choose([...chosen, id])} />
      </div>
      <div className={styles.ends}>
        <AppClearView onTap={() => NavigationHelper.dismissTopDialog(tagSelector)} />
        <AppConfirmView onTap={() => NavigationHelper.dismissTopDialog(tagSelector, tags)} />
      </div>
    </section>
  )
}

interface OfferedProps extends Props {
  readonly word: string
  readonly onTap: (id: string) => void
}

function OfferedTags({ tab, word, chosen, onTap }: OfferedProps) {
  const { status, value } = useWatch(albumSelectableTagsProvider(tab))
  if (status === 'error') return <p className={styles.note}>{S.tagLoadFailed}</p>
  if (!value) return <AppLoading msg="" />
  const sought = word.trim().toLowerCase()
  const offered = value.filter(
    ({ tag }) => !chosen.includes(tag.id) && TagMapper.fullTag(tag).toLowerCase().includes(sought),
  )
  if (offered.length === 0) return <p className={styles.note}>{S.noMoreAlbumSelectableTags}</p>
  return (
    <div className={styles.run}>
      {offered.map(({ tag, count }) => (
        <TagPill key={tag.id} tag={tag} count={count} onTap={() => onTap(tag.id)} />
      ))}
    </div>
  )
}
