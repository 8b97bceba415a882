import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { XIcon } from '@phosphor-icons/react/X'
import { S } from '#common/texts/s.ts'
import styles from './search_title.module.css'

interface Props {
  readonly hint: string
  readonly onChanged: (word: string) => void
  readonly onExit: () => void
}

/** Takes the place of a page's title while somebody searches its list. The blanks around a word count until Enter. */
export function SearchTitle({ hint, onChanged, onExit }: Props) {
  return (
    <span className={styles.field}>
      <MagnifyingGlassIcon size={18} weight="bold" />
      <input
        placeholder={hint}
        aria-label={hint}
        enterKeyHint="search"
        autoCapitalize="none"
        // biome-ignore lint/a11y/noAutofocus: whoever opens it wants to type
        autoFocus
        onInput={({ currentTarget }) => onChanged(currentTarget.value)}
        onKeyDown={({ key, nativeEvent, currentTarget }) => {
          if (key !== 'Enter' || nativeEvent.isComposing) return
          onChanged(currentTarget.value.trim())
          currentTarget.blur()
        }}
      />
      <button type="button" aria-label={S.close} onClick={onExit}>
        <XIcon size={18} weight="bold" />
      </button>
    </span>
  )
}
