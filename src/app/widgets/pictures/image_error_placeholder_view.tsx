import { ImageBrokenIcon } from '@phosphor-icons/react/ImageBroken'
import styles from './image_error_placeholder_view.module.css'

/** Shown instead of a picture that can't be displayed. It contains the reason if there is enough room for text. */
export function ImageErrorPlaceholderView({ text }: { readonly text: string }) {
  return (
    <span className={styles.box} role="img" aria-label={text}>
      <ImageBrokenIcon className={styles.icon} size="min(24px, 50cqmin)" />
      <span className={styles.text}>{text}</span>
    </span>
  )
}
