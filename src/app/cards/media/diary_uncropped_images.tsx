import { MediaButtonOrBox } from '#app/widgets/media/media_button_or_box.tsx'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { thumbnailPathOf } from '#app/widgets/media/thumbnail_path_of.ts'
import { MediaTypeIcon } from '#app/widgets/media/type_badges/media_type_icon.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import styles from './diary_uncropped_images.module.css'

interface Props {
  readonly medias: readonly DiaryMedia[]
  readonly isHidden: boolean
}

/** Uncropped pictures as wide as the card, one below the other. */
export function DiaryUncroppedImages({ medias, isHidden }: Props) {
  return (
    <div className={styles.column}>
      {medias.map((media, index) => {
        const open = () => onTapMedia(media, medias, index)
        return isHidden || MediaType.isFileOrAudio(media.mediaType) ? (
          <MediaSingleView key={media.path} media={media} isHidden={isHidden} onTap={open} />
        ) : (
          <MediaButtonOrBox key={media.path} media={media} onTap={open} className={styles.whole}>
            <DiaryImage path={thumbnailPathOf(media)} height="auto" />
            <MediaTypeIcon media={media} size={40} />
          </MediaButtonOrBox>
        )
      })}
    </div>
  )
}
