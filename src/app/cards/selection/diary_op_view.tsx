import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diarySelectorProvider } from '#app/state/selection/diary_selector.ts'
import { DiaryCardTag } from '#app/widgets/signs/diary_card_tag.tsx'
import { S } from '#common/texts/s.ts'
import styles from './diary_op_view.module.css'

/** What can be done with all chosen entries. A tag that one of them has goes by a tap. */
export function DiaryOpView() {
  const selector = useNotifier(diarySelectorProvider)
  const tags = useWatch(diarySelectorProvider, ({ selectedTags }) => selectedTags)
  const isInTag = useWatch(diarySelectorProvider, ({ tag }) => tag !== undefined)
  const button = (text: string, act: () => Promise<void>) => (
    <button type="button" onClick={() => void act()}>
      {text}
    </button>
  )
  return (
    <>
      {tags.length > 0 && (
        <div className={styles.tags}>
          {tags.map((tag) => (
            <button key={tag.id} type="button" onClick={() => void selector.removeRelFromTag(tag)}>
              <DiaryCardTag tag={tag} />
            </button>
          ))}
        </div>
      )}
      <div className={styles.actions}>
        {button(S.tags, () => selector.onAttachTag())}
        {isInTag && button(S.remove, () => selector.onRemoveFromTag())}
        {button(S.mood, () => selector.onAttachMood())}
        {button(S.location, () => selector.onAttachLocation())}
        {button(S.delete, () => selector.onDeleteDiary())}
      </div>
    </>
  )
}
