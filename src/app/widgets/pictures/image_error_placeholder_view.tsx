import { ImageBrokenIcon } from '@phosphor-icons/react/ImageBroken'
import styles from './image_error_placeholder_view.module.css'

/** Stands in the room of a picture that can't be seen, and says why where there is room for words. */
export function ImageErrorPlaceholderView({ text }: { readonly text: string }) {
  return (
    <span className={styles.room} role="img" aria-label={text}>
      <ImageBrokenIcon className={styles.icon} size="min(24px, 50cqmin)" />
      <span className={styles.text}>{text}</span>
    </span>
  )
}
