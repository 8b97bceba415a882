import { useWatch } from '#app/providers/provider_scope.tsx'
import { DiaryCommentView } from './comment_view.tsx'
import styles from './index_comments.module.css'
import { diaryCommentProvider, shownCommentsProvider } from './shown_comments.ts'

/** An entry's comments on its card, below one another. */
export function DiaryIndexComments() {
  const isShown = useWatch(shownCommentsProvider) === 'index'
  const floors = useWatch(diaryCommentProvider)
  if (!isShown) return null
  return (
    <div className={styles.comments}>
      {floors.map((floor) => (
        <DiaryCommentView key={floor.comment.id} {...floor} />
      ))}
    </div>
  )
}
