import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import {
  diarySelectorProvider,
  selectedIdsProvider,
  selectedTagsProvider,
} from '#app/state/selection/diary_selector.ts'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { availableActions } from '#app/widgets/dialogs/menu_action.ts'
import { S } from '#common/texts/s.ts'
import styles from './diary_op_view.module.css'
import {
  addTags,
  deleteEntries,
  removeFromCurrentTag,
  removeTagFromEntries,
  setMood,
  setPlace,
  shareEntries,
} from './selection_actions.ts'

const all = [addTags, removeFromCurrentTag, setMood, setPlace, shareEntries, deleteEntries]

/** Shows actions for all selected entries, and the tags of these entries. A tap on a tag removes it from all of them. */
export function DiaryOpView() {
  const ref = useContainer()
  const tag = useWatch(diarySelectorProvider, (selector) => selector.tag)
  const ids = useWatch(selectedIdsProvider)
  const tags = useWatch(selectedTagsProvider)
  const selection = { ids, tag, ref }
  const [actions = []] = availableActions(selection, [all])
  return (
    <>
      <ScreenReaderTitle text={S.multiSelect} />
      {tags.length > 0 && (
        <div className={styles.tags}>
          {tags.map((entryTag) => (
            <button
              key={entryTag.id}
              type="button"
              onClick={() => void removeTagFromEntries(selection, entryTag)}
            >
              <DiaryCardTag tag={entryTag} />
            </button>
          ))}
        </div>
      )}
      <div className={styles.actions}>
        {actions.map(({ title, run }) => (
          <button
            key={title}
            type="button"
            onClick={() => (ids.length > 0 ? run() : ToastHelper.showToast(S.pleaseSelectDiary))}
          >
            {title}
          </button>
        ))}
      </div>
    </>
  )
}
