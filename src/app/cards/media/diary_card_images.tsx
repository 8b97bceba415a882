import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import styles from './diary_card_images.module.css'
import { DiaryUncroppedImages } from './diary_uncropped_images.tsx'
import { mediasBelowText } from './medias_below_text.ts'

interface Props {
  /** The media of a comment. Without them the entry's own media are shown. */
  readonly medias?: readonly DiaryMedia[]
}

/** Photos, videos, recordings and files below the text of an entry or comment. */
export function DiaryCardImages({ medias: commentMedias }: Props) {
  const diary = useCard().diary
  const medias = commentMedias ?? mediasBelowText(diary)
  return medias.length > 0 && <Images medias={medias} />
}

function Images({ medias }: Required<Props>) {
  const diary = useCard().diary
  const detail = useNotifier(diaryDetailProvider)
  const { diariesType: type, expandImage } = useCard()
  const isNews = useCard().cardType === 'newsCard'
  const isGrid = useWatch(diaryConfigStateProvider, ({ imageStyle }) => imageStyle === 'grid') || isNews
  const isHidden = diary.blur && type !== 'detail'

  if (expandImage) return <DiaryUncroppedImages medias={medias} isHidden={isHidden} />
  const [only] = medias
  if (only && medias.length === 1 && !isGrid) {
    return <MediaSingleView media={only} isHidden={isHidden} onTap={() => onTapMedia(only, medias, 0)} />
  }

  const maxShown = isNews ? 3 : 9
  const shown = DiariesType.showAllImage(type) ? medias : medias.slice(0, maxShown)
  const hiddenCount = medias.length - shown.length
  const openAll = () => void detail.initDiary(diary, type)
  return (
    <div className={styles.grid} style={{ '--columns': isGrid ? 3 : columnsFor(medias.length) }}>
      {shown.map((media, index) => (
        <span key={media.path} className={styles.cell}>
          <MediaGridView
            media={media}
            isHidden={isHidden}
            onTap={
              hiddenCount > 0 && index === maxShown - 1 ? openAll : () => onTapMedia(media, medias, index)
            }
          />
          {hiddenCount > 0 && index === maxShown - 1 && <span className={styles.more}>+{hiddenCount}</span>}
        </span>
      ))}
    </div>
  )
}

function columnsFor(count: number): number {
  if (count === 2 || count === 4) return 2
  return count === 8 ? 4 : 3
}
