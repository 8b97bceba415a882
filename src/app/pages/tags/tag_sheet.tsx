/*
 * Provides the search field, the optional create button and the scrolling list into which callers
 * put their choosable tags. The word and the chosen ids belong to the caller: the sheet shows them
 * and reports changes through `onType` and `several.onChanged`. With `several`, it also lists the
 * chosen tags as pills that a tap removes, and adds two buttons that end the dialog, one without
 * an answer and one with the chosen tags.
 */
import { type ReactNode, useRef } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ignoresDoubleTap } from '#app/layers/taps.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { PillField } from '#app/widgets/fields/pill_field.tsx'
import { S } from '#common/texts/s.ts'
import { TagPill } from './tag_pill.tsx'
import styles from './tags.module.css'

/**
 * Names the dialog that the two closing buttons dismiss. Code that opens or closes the same dialog
 * can import it instead of repeating the text.
 */
export const tagSelector = '/tagSelector'

interface Props {
  readonly title: string
  readonly hint: string
  readonly word: string
  readonly onType: (word: string) => void
  /** Makes a tag of the word. */
  readonly onCreate?: () => void
  /** For who may choose several: the ids of those that are chosen, in their order. The tick answers these tags. */
  readonly several?: {
    readonly chosen: readonly string[]
    /**
     * Receives the complete new list, not just the id that was removed.
     */
    readonly onChanged: (chosen: readonly string[]) => void
  }
  /** The tags that one can choose. */
  readonly children: ReactNode
}

/** What all dialogs have in which somebody looks for tags and chooses them. */
export function TagSheet({ title, hint, word, onType, onCreate, several, children }: Props) {
  const tagById = useWatch(tagByIdProvider)
  const field = useRef<HTMLInputElement>(null)
  // Turns ids into tags in the order of choice. The set drops repeated ids, which would give two
  // pills the same React key, and `flatMap` drops ids without a tag. If b no longer exists, the
  // ids a, b, a, c become the tags a and c. Without `several`, the list is empty.
  const tags = [...new Set(several?.chosen)].flatMap((id) => tagById.get(id) ?? [])
  // Filters by id, so an id that occurs twice disappears completely. Ids without a tag stay in the
  // caller's list, although they are neither shown nor answered.
  const remove = (removed: string) => {
    haptics.selectionClick()
    several?.onChanged(several.chosen.filter((id) => id !== removed))
  }
  // With a blank word, the create button moves the focus to the field instead of calling
  // `onCreate`. The Enter key creates too, but just where `onCreate` is given.
  return (
    <div className={styles.dialog}>
      <ScreenReaderTitle text={title} />
      <div className={styles.search}>
        <PillField
          ref={field}
          value={word}
          hint={hint}
          enterKeyHint={onCreate ? 'send' : 'search'}
          // A diary may have hundreds of tags, or none yet.
          autoFocus={several !== undefined}
          onChange={({ currentTarget }) => onType(currentTarget.value)}
          onKeyDown={onCreate && onEnter(onCreate)}
        />
        {onCreate && (
          <button
            type="button"
            className={styles.create}
            onClick={word.trim() === '' ? () => field.current?.focus() : onCreate}
            {...ignoresDoubleTap}
          >
            {S.create}
          </button>
        )}
      </div>
      <div className={styles.tags} {...scrollsByKeys}>
        {several && (
          <>
            <h2 className={styles.caption}>{S.selectedTag}</h2>
            <div className={`${styles.run} ${styles.chosen}`}>
              {tags.map((tag) => (
                <TagPill key={tag.id} tag={tag} isChosen onTap={() => remove(tag.id)} />
              ))}
            </div>
            <h2 className={styles.caption}>{S.unselectedTag}</h2>
          </>
        )}
        {children}
      </div>
      {several && (
        <div className={styles.ends}>
          <AppClearView onTap={() => NavigationHelper.dismissTopDialog(tagSelector)} />
          <AppConfirmView onTap={() => NavigationHelper.dismissTopDialog(tagSelector, tags)} />
        </div>
      )}
    </div>
  )
}
