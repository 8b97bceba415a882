import { DiaryCommentView } from './comment_view.tsx'
import styles from './comments_on_card.module.css'
import { useVisibleComments } from './use_visible_comments.ts'

/** An entry's comments on its card, one below the other. */
export function DiaryIndexComments() {
  const floors = useVisibleComments('index')
  if (floors.length === 0) return null
  return (
    <div className={styles.comments}>
      {floors.map((floor) => (
        <DiaryCommentView key={floor.comment.id} {...floor} />
      ))}
    </div>
  )
}
