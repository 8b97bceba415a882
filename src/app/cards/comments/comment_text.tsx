import { HighlightedText } from '#app/cards/body/highlighted_text.tsx'
import styles from './comment_text.module.css'

export function CommentText({ text }: { readonly text: string }) {
  if (text === '') return null
  return (
    <p className={styles.text}>
      <span>
        <HighlightedText text={text} />
      </span>
    </p>
  )
}
