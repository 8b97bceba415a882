import { type ReactNode, useRef } from 'react'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { haptics } from '#app/layers/haptics.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { S } from '#common/texts/s.ts'
import styles from './selection.module.css'
import { TagPill } from './tag_pill.tsx'

export const tagSelectorPageName = '/tagSelector'

interface Props {
  readonly title: string
  readonly hint: string
  readonly query: string
  readonly onQueryChanged: (query: string) => void
  /** Called to create a tag with the typed name. */
  readonly onCreate?: () => void
  /**
   * Set if the user can select several tags. `chosen` has the ids of the selected tags in their order. A tap on the check mark
   * returns the selected tags.
   */
  readonly multiSelect?: {
    readonly chosen: readonly string[]
    readonly onChanged: (chosen: readonly string[]) => void
  }
  /** List of the tags that can be selected. */
  readonly children: ReactNode
}

/** Layout shared by all dialogs for searching and selecting tags. */
export function TagDialogLayout({
  title,
  hint,
  query,
  onQueryChanged,
  onCreate,
  multiSelect,
  children,
}: Props) {
  const tagById = useWatch(tagByIdProvider)
  const field = useRef<HTMLInputElement>(null)
  const tags = [...new Set(multiSelect?.chosen)].flatMap((id) => tagById.get(id) ?? [])
  const remove = (removed: string) => {
    haptics.selectionClick()
    multiSelect?.onChanged(multiSelect.chosen.filter((id) => id !== removed))
  }
  return (
    <div className={styles.dialog}>
      <ScreenReaderTitle text={title} />
      <div className={styles.search}>
        <PillTextField
          ref={field}
          value={query}
          hint={hint}
          enterKeyHint={onCreate ? 'send' : 'search'}
          // Focuses the search field at once. With hundreds of tags the user has to search, and without any the user has to
          // type a new one.
          autoFocus={multiSelect !== undefined}
          onChange={({ currentTarget }) => onQueryChanged(currentTarget.value)}
          onKeyDown={onCreate && onEnter(onCreate)}
        />
        {onCreate && (
          <button
            type="button"
            className={styles.create}
            onClick={query.trim() === '' ? () => field.current?.focus() : onCreate}
            {...ignoresDoubleTap}
          >
            {S.create}
          </button>
        )}
      </div>
      <div className={styles.tags} {...scrollableByKeys}>
        {multiSelect && (
          <>
            <h2 className={styles.caption}>{S.selectedTag}</h2>
            <div className={`${styles.group} ${styles.chosen}`}>
              {tags.map((tag) => (
                <TagPill key={tag.id} tag={tag} isChosen onTap={() => remove(tag.id)} />
              ))}
            </div>
            <h2 className={styles.caption}>{S.unselectedTag}</h2>
          </>
        )}
        {children}
      </div>
      {multiSelect && (
        <div className={styles.actions}>
          <AppClearView onTap={() => NavigationHelper.dismissTopDialog(tagSelectorPageName)} />
          <AppConfirmView onTap={() => NavigationHelper.dismissTopDialog(tagSelectorPageName, tags)} />
        </div>
      )}
    </div>
  )
}
