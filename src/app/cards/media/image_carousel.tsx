import { type UIEvent, useState } from 'react'
import { useCard } from '#app/state/entries/card_context.ts'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { DiaryUncroppedImages } from './diary_uncropped_images.tsx'
import styles from './image_carousel.module.css'
import { mediasBelowText } from './medias_below_text.ts'

/** An entry's media, as wide as the card. Several of them are swiped like pages. */
export function DiaryInsImages() {
  const { diary, diariesType, expandImage } = useCard()
  const medias = mediasBelowText(diary)
  const [only] = medias
  if (!only) return null
  // Nobody can swipe in a shared picture, so it shows all media one below the other.
  const cannotTurn = diariesType === 'share' && medias.length > 1
  if (expandImage || cannotTurn) return <DiaryUncroppedImages medias={medias} isHidden={diary.blur} />
  if (medias.length > 1) return <Pages medias={medias} isHidden={diary.blur} />
  const tapOnOnly = () => onTapMedia(only, medias, 0)
  if (MediaType.isFileOrAudio(only.mediaType)) {
    return (
      <div className={styles.file}>
        <MediaSingleView media={only} isHidden={diary.blur} onTap={tapOnOnly} />
      </div>
    )
  }
  return <MediaGridView media={only} radius={0} isHidden={diary.blur} onTap={tapOnOnly} />
}

function Pages({ medias, isHidden }: { readonly medias: readonly DiaryMedia[]; readonly isHidden: boolean }) {
  const [current, setCurrent] = useState(0)
  const follow = ({ currentTarget }: UIEvent<HTMLElement>) =>
    setCurrent(Math.round(currentTarget.scrollLeft / currentTarget.clientWidth))
  return (
    <div className={styles.pages}>
      <div className={styles.row} onScroll={follow}>
        {medias.map((media, index) => (
          <span key={media.path} className={styles.page}>
            {Math.abs(index - current) < 2 && (
              <MediaGridView
                media={media}
                radius={0}
                isHidden={isHidden}
                onTap={() => onTapMedia(media, medias, index)}
              />
            )}
          </span>
        ))}
      </div>
      <div className={styles.dots}>
        {medias.map((media, index) => (
          <span key={media.path} className={styles.dot} data-current={index === current} />
        ))}
      </div>
    </div>
  )
}
