import { FileIcon } from '@phosphor-icons/react/File'
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { BlurMediaView } from './blur_media_view.tsx'
import { MediaBox } from './media_box.tsx'
import styles from './media_grid_view.module.css'
import { MediaTypeIcon } from './media_type_icon.tsx'
import { thumbnailPathOf } from './thumbnail_path_of.ts'

interface Props {
  readonly media: DiaryMedia
  readonly radius?: number
  /** Whether the entry is blurred. Then the file is neither shown nor opened. */
  readonly isHidden?: boolean
  /** Called when the user taps the square. Without this function, the tap goes to the parent element. */
  readonly onTap?: (() => void) | undefined
}

/** A square with one photo, video, audio or other file. */
export function MediaGridView({ media, radius = 6, isHidden = false, onTap }: Props) {
  if (isHidden)
    return (
      <span className={styles.tile}>
        <BlurMediaView radius={radius} />
      </span>
    )
  return (
    <MediaBox media={media} onTap={onTap} className={styles.tile}>
      <MediaContent media={media} radius={radius} />
      {MediaType.isFileOrAudio(media.mediaType) && (
        <small className={styles.fileName}>{DiaryMedia.title(media)}</small>
      )}
    </MediaBox>
  )
}

/** The content of a `MediaGridView`, for a box of any shape, which it fills. */
export function MediaContent({ media, radius }: { readonly media: DiaryMedia; readonly radius: number }) {
  const { mediaType } = media
  if (MediaType.isFileOrAudio(mediaType)) {
    const Icon = mediaType === 'audio' ? MusicNoteIcon : FileIcon
    return (
      <span className={styles.file} style={{ borderRadius: radius }}>
        <Icon size="25%" />
      </span>
    )
  }
  return (
    <>
      <DiaryImage path={thumbnailPathOf(media)} radius={radius} />
      <MediaTypeIcon media={media} size={32} />
    </>
  )
}
