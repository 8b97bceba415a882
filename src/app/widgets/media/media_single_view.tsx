import { FileIcon } from '@phosphor-icons/react/File'
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import type { CSSProperties, ReactNode } from 'react'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { BlurMediaView } from './blur_media_view.tsx'
import { MediaBox } from './media_box.tsx'
import { MediaSign } from './media_signs.tsx'
import styles from './media_single_view.module.css'
import { thumbnailPathOf } from './thumbnail_path_of.ts'

interface Props {
  readonly media: DiaryMedia
  /** Of a blurred entry nothing is shown, and nothing opens. */
  readonly isHidden?: boolean
  /** Around a sound or a file. */
  readonly hasBorder?: boolean
  /** Without it a tap goes to what is around. */
  readonly onTap?: (() => void) | undefined
}

/** The only picture, film, sound or file of an entry: large, and never cut. */
export function MediaSingleView({ media, isHidden = false, hasBorder = true, onTap }: Props) {
  if (isHidden) {
    return (
      <span className={styles.picture} style={sizeOf(media)}>
        <BlurMediaView />
      </span>
    )
  }
  const isFile = MediaType.isFileOrAudio(media.mediaType)
  const look = isFile
    ? { className: styles.file, 'data-border': hasBorder }
    : { className: styles.picture, style: sizeOf(media) }
  return (
    <MediaBox media={media} onTap={onTap} {...look}>
      {isFile ? <File media={media} /> : <Picture media={media} />}
    </MediaBox>
  )
}

function Picture({ media }: { readonly media: DiaryMedia }): ReactNode {
  return (
    <>
      <DiaryImage path={thumbnailPathOf(media)} fit="contain" position="0% 50%" />
      <MediaSign media={media} size={40} />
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

/** As wide as the card, unless it is so high that it would take three quarters of that in height. */
const highest = 3 / 4

function sizeOf({ extraInfo }: DiaryMedia): CSSProperties {
  const { width = 0, height = 0 } = extraInfo ?? {}
  const ratio = width > 0 && height > 0 ? width / height : 1 / highest
  return { aspectRatio: ratio, width: `${Math.min(1, highest * ratio) * 100}%` }
}
