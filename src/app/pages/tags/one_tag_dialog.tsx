import { useState } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { tagSelector } from './tag_dialog.tsx'
import styles from './tags.module.css'
import { UnselectedTags } from './unselected_tags.tsx'

/** Lets people choose a single tag: the first tap answers it. */
export function OneTagDialog() {
  const { titleId } = useLayer()
  const [word, setWord] = useState('')
  return (
    <section id={titleId} aria-label={S.tags} className={styles.dialog}>
      <div className={styles.search}>
        <input
          className={styles.field}
          value={word}
          placeholder={S.searchTags}
          aria-label={S.searchTags}
          enterKeyHint="search"
          onChange={({ currentTarget }) => setWord(currentTarget.value)}
        />
      </div>
      <div className={styles.tags} {...scrollsByKeys}>
        <UnselectedTags
          word={word}
          chosen={[]}
          onTap={(tag) => NavigationHelper.dismissTopDialog(tagSelector, tag)}
        />
      </div>
    </section>
  )
}
