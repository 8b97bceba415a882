/*
 * Holds a name field for a new or an existing tag, with similar tags above it as suggestions. The
 * text lives in the field's DOM element, and `typed` is a copy that serves the search for matches.
 * Submitting reads the element, passes the name to the tag list and closes the page.
 */
import { useRef, useState } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { SubmitField } from '#app/widgets/dialogs/submit_field.tsx'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import styles from './tag_edit_or_create_page.module.css'

/** Page to create or rename a tag. It also lists existing tags with a similar name. */
export function TagEditOrCreatePage({ tag }: { readonly tag?: Tag | undefined }) {
  const field = useRef<HTMLTextAreaElement>(null)
  // Starts empty even if the field shows the name of an existing tag, so no matches are listed
  // before the first input.
  const [typed, setTyped] = useState('')
  // Reads the field at the time of the call, so a name that was filled in by a tap counts as a
  // change too.
  useConfirmDiscard(() => field.current?.value !== (tag?.tag ?? ''))
  const tags = useNotifier(tagListProvider)
  // The comparison is case-sensitive and looks at the full tag, so a sub-tag can also match by its
  // parent's part.
  const matches = useWatch(drawerTagListProvider).filter(
    (other) => typed !== '' && TagMapper.fullTag(other).includes(typed),
  )
  // Both steps are needed: setting the element's value from code doesn't call `onInput`, so
  // `typed` would keep the old text.
  const fillIn = (name: string) => {
    if (field.current) field.current.value = name
    setTyped(name)
  }
  const submit = () => {
    const name = field.current?.value.trim() ?? ''
    // Spaces alone count as empty. The page stays open then.
    if (name === '') return ToastHelper.showToast(S.tagCannotBeEmpty)
    if (tag) void tags.editTag(tag, name)
    else tags.addTag(name)
    NavigationHelper.pop()
  }
  return (
    <>
      <p className={styles.tip}>{S.tagCreateTip}</p>
      {matches.length > 0 && (
        <div className={styles.matches}>
          {matches.map((match) => (
            <button
              key={match.id}
              type="button"
              className={styles.match}
              onClick={() => fillIn(TagMapper.fullTag(match))}
            >
              <DiaryCardTag tag={match} />
            </button>
          ))}
        </div>
      )}
      <SubmitField
        ref={field}
        text={tag?.tag ?? ''}
        hint={tag ? S.editTag(`"${tag.tag}"`) : S.createNewTag}
        onInput={setTyped}
        onSubmit={submit}
      />
    </>
  )
}
