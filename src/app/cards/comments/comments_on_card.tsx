import { DiaryCommentView } from './comment_view.tsx'
import styles from './comments_on_card.module.css'
import { useCommentsOnOrBelowCard } from './use_comments_on_or_below_card.ts'

/** An entry's comments on its card, one below the other. */
export function DiaryIndexComments() {
  const floors = useCommentsOnOrBelowCard('index')
  if (floors.length === 0) return null
  return (
    <div className={styles.comments}>
      {floors.map((floor) => (
        <DiaryCommentView key={floor.comment.id} {...floor} />
      ))}
    </div>
  )
}
