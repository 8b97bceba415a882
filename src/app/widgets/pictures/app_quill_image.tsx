import { ImageEmbedHelper, type QuillImageStyle } from '#common/pictures/image_embed_helper.ts'
import styles from './app_quill_image.module.css'
import { DiaryImage } from './diary_image.tsx'

interface Props {
  readonly path: string
  readonly look: QuillImageStyle
}

/** A photo in an entry's text. It fills its parent element. */
export function AppQuillImage({ path, look }: Props) {
  const { fit, alignment, showBorder } = look
  return (
    <span className={styles.box} data-border={showBorder}>
      <DiaryImage path={path} fit={fit} position={ImageEmbedHelper.positionOf(alignment)} radius={10} />
    </span>
  )
}
