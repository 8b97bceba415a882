import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { useState } from 'react'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { S } from '#common/texts/s.ts'
import styles from './use_app_bar_search.module.css'

interface Props {
  readonly hint: string
  readonly onChanged: (word: string) => void
  readonly onExit: () => void
}

/**
 * The search field that replaces the title of a page. Spaces at the ends are part of the search text until the user presses
 * Enter.
 */
function SearchTitle({ hint, onChanged, onExit }: Props) {
  return (
    <PillTextField
      isInBar
      hasGlass
      className={styles.field}
      hint={hint}
      enterKeyHint="search"
      autoCapitalize="none"
      autoFocus
      onInput={({ currentTarget }) => onChanged(currentTarget.value)}
      onKeyDown={onEnter(({ currentTarget }) => {
        onChanged(currentTarget.value.trim())
        currentTarget.blur()
      })}
      onClear={onExit}
      clearLabel={S.close}
    />
  )
}

/**
 * Adds a search to the top bar of a page. Returns the title and the search button for the bar, and the search text as `word`,
 * which is empty while the search field is closed.
 */
export function useAppBarSearch(title: string, hint: string) {
  const [word, setWord] = useState<string | null>(null)
  if (word !== null) {
    const field = <SearchTitle hint={hint} onChanged={setWord} onExit={() => setWord(null)} />
    return { word, title: field, button: null }
  }
  const button = (
    <IconButton label={S.search} onTap={() => setWord('')}>
      <MagnifyingGlassIcon size={22} />
    </IconButton>
  )
  return { word: '', title, button }
}
