import { FileIcon } from '@phosphor-icons/react/File'
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import type { CSSProperties, ReactNode } from 'react'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { MediaButtonOrBox } from './media_button_or_box.tsx'
import styles from './media_single_view.module.css'
import { BlurMediaView } from './placeholder_for_blurred_media/blur_media_view.tsx'
import { thumbnailPathOf } from './thumbnail_path_of.ts'
import { MediaTypeIcon } from './type_badges/media_type_icon.tsx'

interface Props {
  readonly media: DiaryMedia
  /** Whether the user has blurred the entry. Its photo or file is then neither shown nor opened. */
  readonly isHidden?: boolean
  /** Whether there is a border around an audio or other file. Photos and videos never have one. */
  readonly hasBorder?: boolean
  /** Called when the user taps the photo or file. Without this function, the tap goes to the parent element. */
  readonly onTap?: (() => void) | undefined
}

/** The only photo, video, audio or other file of an entry: large and never cropped. */
export function MediaSingleView({ media, isHidden = false, hasBorder = true, onTap }: Props) {
  if (isHidden) {
    return (
      <span className={styles.picture} style={sizeOf(media)}>
        <BlurMediaView />
      </span>
    )
  }
  const isFile = MediaType.isFileOrAudio(media.mediaType)
  const boxProps = isFile
    ? { className: styles.file, 'data-border': hasBorder }
    : { className: styles.picture, style: sizeOf(media) }
  return (
    <MediaButtonOrBox media={media} onTap={onTap} {...boxProps}>
      {isFile ? <File media={media} /> : <Picture media={media} />}
    </MediaButtonOrBox>
  )
}

function Picture({ media }: { readonly media: DiaryMedia }): ReactNode {
  return (
    <>
      <DiaryImage path={thumbnailPathOf(media)} fit="contain" position="0% 50%" />
      <MediaTypeIcon media={media} size={40} />
    </>
  )
}

function File({ media }: { readonly media: DiaryMedia }): ReactNode {
  const Icon = media.mediaType === 'audio' ? MusicNoteIcon : FileIcon
  return (
    <>
      <span className={styles.disc}>
        <Icon size={24} />
      </span>
      <span className={styles.name}>{DiaryMedia.title(media)}</span>
    </>
  )
}

/** Largest height of a photo as a fraction of the available width. A higher photo becomes narrower instead. */
const maxHeight = 3 / 4

function sizeOf({ extraInfo }: DiaryMedia): CSSProperties {
  const { width = 0, height = 0 } = extraInfo ?? {}
  const ratio = width > 0 && height > 0 ? width / height : 1 / maxHeight
  return { aspectRatio: ratio, width: `${Math.min(1, maxHeight * ratio) * 100}%` }
}
