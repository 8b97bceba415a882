import { FileIcon } from '@phosphor-icons/react/File'
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import { MediaButtonOrBox } from '#app/widgets/media/media_button_or_box.tsx'
import { BlurMediaView } from '#app/widgets/media/placeholder_for_blurred_media/blur_media_view.tsx'
import { thumbnailPathOf } from '#app/widgets/media/thumbnail_path_of.ts'
import { MediaTypeIcon } from '#app/widgets/media/type_badges/media_type_icon.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import styles from './single_square_tile.module.css'

interface Props {
  readonly media: DiaryMedia
  readonly radius?: number
  /** Whether the user has blurred the entry. Its photo or file is then neither shown nor opened. */
  readonly isHidden?: boolean
  /** Called when the user taps the square with the photo or file. Without this function, the tap goes to the parent element. */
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
    <MediaButtonOrBox media={media} onTap={onTap} className={styles.tile}>
      <MediaContent media={media} radius={radius} />
      {MediaType.isFileOrAudio(media.mediaType) && (
        <small className={styles.fileName}>{DiaryMedia.title(media)}</small>
      )}
    </MediaButtonOrBox>
  )
}

/** The photo, video, audio or other file of a `MediaGridView`, for a box of any shape, which it fills. */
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
