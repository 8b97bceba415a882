import { MarkedWords } from '#app/cards/body/marked_words.tsx'
import styles from './comment_text.module.css'

export function CommentText({ text }: { readonly text: string }) {
  if (text === '') return null
  return (
    <p className={styles.text}>
      <span>
        <MarkedWords text={text} />
      </span>
    </p>
  )
}
