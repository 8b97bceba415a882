import { CaretLeftIcon } from '@phosphor-icons/react/CaretLeft'
import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { XIcon } from '@phosphor-icons/react/X'
import type { RefObject } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { S } from '#common/texts/s.ts'
import styles from './search_field.module.css'

/** The bar of the search page. What is typed is searched by the keyboard's search key only. */
export function SearchField({ ref }: { readonly ref: RefObject<HTMLInputElement | null> }) {
  const { titleId } = useLayer()
  const container = useContainer()
  const search = useNotifier(searchInfoStateProvider)
  const hasKeyword = useWatch(searchInfoStateProvider, ({ keyword }) => keyword !== '')
  const opened = container.read(searchInfoStateProvider).keyword.trim()

  const begin = onEnter<HTMLInputElement>(({ currentTarget }) => {
    currentTarget.blur()
    search.search(currentTarget.value.trim())
  })
  const clear = () => {
    if (ref.current) ref.current.value = ''
    ref.current?.focus()
    search.updateKeyword('')
  }
  return (
    <header className={styles.bar}>
      <IconButton label={S.back} onTap={NavigationHelper.maybePop}>
        <CaretLeftIcon size={22} weight="bold" />
      </IconButton>
      <label className={styles.field}>
        <MagnifyingGlassIcon size={18} weight="bold" />
        <input
          ref={ref}
          id={titleId}
          className={styles.input}
          defaultValue={opened}
          placeholder={S.searchHint}
          aria-label={S.searchHint}
          enterKeyHint="search"
          autoCapitalize="none"
          // biome-ignore lint/a11y/noAutofocus: who opens the page without a word wants to type one
          autoFocus={opened === ''}
          onInput={({ currentTarget }) => search.updateKeyword(currentTarget.value)}
          onKeyDown={begin}
        />
        {hasKeyword && (
          <button type="button" className={styles.clear} aria-label={S.clear} onClick={clear}>
            <XIcon size={18} weight="bold" />
          </button>
        )}
      </label>
    </header>
  )
}
