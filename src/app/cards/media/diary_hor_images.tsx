import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { MediaGridView } from '#app/widgets/media/media_grid_view.tsx'
import { cardMedias } from './card_medias.ts'
import styles from './diary_hor_images.module.css'

/** An entry's pictures in a strip that runs off the card. */
export function DiaryHorImages() {
  const diary = useWatch(diaryCellProvider)
  return (
    <div className={styles.strip}>
      {cardMedias(diary).map((media) => (
        <span key={media.path} className={styles.cell}>
          <MediaGridView media={media} />
        </span>
      ))}
    </div>
  )
}
