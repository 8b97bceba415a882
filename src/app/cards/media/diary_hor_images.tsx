import { useCard } from '#app/state/entries/card_context.ts'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import styles from './diary_hor_images.module.css'
import { mediasBelowText } from './medias_below_text.ts'

/** An entry's media in a row that scrolls sideways. */
export function DiaryHorImages() {
  const medias = mediasBelowText(useCard().diary)
  if (medias.length === 0) return null
  return (
    <div className={styles.strip}>
      {medias.map((media, index) => (
        <span key={media.path} className={styles.cell}>
          <MediaGridView media={media} onTap={() => onTapMedia(media, medias, index)} />
        </span>
      ))}
    </div>
  )
}
