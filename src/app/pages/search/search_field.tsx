import { CaretLeftIcon } from '@phosphor-icons/react/CaretLeft'
import { type RefObject, useEffect } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { S } from '#common/texts/s.ts'
import styles from './search_field.module.css'

/** App bar with the search field. The search starts only when the user presses the search key of the keyboard. */
export function SearchField({ ref }: { readonly ref: RefObject<HTMLInputElement | null> }) {
  const { titleId } = useLayer()
  const container = useContainer()
  const search = useNotifier(searchInfoStateProvider)
  const hasKeyword = useWatch(searchInfoStateProvider, ({ keyword }) => keyword !== '')
  const searched = useWatch(searchInfoStateProvider, ({ searchedKeyword }) => searchedKeyword)
  useEffect(() => {
    // Shows the text of a search that was started elsewhere, for example by a tap on a recent search or on the place of an
    // entry.
    if (ref.current && searched !== '') ref.current.value = searched
  }, [ref, searched])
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
      <PillTextField
        isInBar
        hasGlass
        className={styles.field}
        ref={ref}
        id={titleId}
        defaultValue={opened}
        hint={S.searchHint}
        enterKeyHint="search"
        autoCapitalize="none"
        autoFocus={opened === ''}
        onInput={({ currentTarget }) => search.updateKeyword(currentTarget.value)}
        onKeyDown={begin}
        onClear={hasKeyword ? clear : undefined}
      />
    </header>
  )
}
