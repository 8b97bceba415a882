import { type KeyboardEvent, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { S } from '#common/texts/s.ts'
import { TagPill } from './tag_pill.tsx'
import styles from './tags.module.css'
import { UnselectedTags } from './unselected_tags.tsx'

export const tagSelector = '/tagSelector'

interface Props {
  /** The ids of the tags that are chosen already, in their order. */
  readonly chosen: readonly string[]
}

/** Lets people choose any number of tags, and make new ones. It answers them in the order in which they were chosen. */
export function TagDialog({ chosen: initial }: Props) {
  const { titleId } = useLayer()
  const tagList = useNotifier(tagListProvider)
  const tagById = useWatch(tagByIdProvider)
  const [chosen, setChosen] = useState(initial)
  const [word, setWord] = useState('')
  const tags = [...new Set(chosen)].flatMap((id) => tagById.get(id) ?? [])

  const add = (id: string) => setChosen((ids) => [...ids, id])
  const remove = (id: string) => {
    haptics.selectionClick()
    setChosen((ids) => ids.filter((other) => other !== id))
  }
  const create = () => {
    const tag = tagList.addTag(word.trim())
    if (!tag) return
    haptics.selectionClick()
    add(tag.id)
    setWord('')
  }
  const onKeyDown = ({ key, nativeEvent }: KeyboardEvent) => {
    if (key === 'Enter' && !nativeEvent.isComposing) create()
  }
  return (
    <section id={titleId} aria-label={S.tags} className={styles.dialog}>
      <div className={styles.search}>
        <input
          className={styles.field}
          value={word}
          placeholder={S.searchOrDeleteTag}
          aria-label={S.searchOrDeleteTag}
          enterKeyHint="send"
          // biome-ignore lint/a11y/noAutofocus: with many tags one types, and with none one has to
          autoFocus
          onChange={({ currentTarget }) => setWord(currentTarget.value)}
          onKeyDown={onKeyDown}
        />
        <button type="button" className={styles.create} onClick={create}>
          {S.create}
        </button>
      </div>
      <div className={styles.tags} {...scrollsByKeys}>
        <h2 className={styles.caption}>{S.selectedTag}</h2>
        <div className={`${styles.run} ${styles.chosen}`}>
          {tags.map((tag) => (
            <TagPill key={tag.id} tag={tag} isChosen onTap={() => remove(tag.id)} />
          ))}
        </div>
        <h2 className={styles.caption}>{S.unselectedTag}</h2>
        <UnselectedTags word={word} chosen={chosen} onTap={({ id }) => add(id)} />
      </div>
      <div className={styles.ends}>
        <AppClearView onTap={() => NavigationHelper.dismissTopDialog(tagSelector)} />
        <AppConfirmView onTap={() => NavigationHelper.dismissTopDialog(tagSelector, tags)} />
      </div>
    </section>
  )
}
