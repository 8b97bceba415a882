import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { MediaContent } from '#app/widgets/media/single_square_tile.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import styles from './review_random_page.module.css'

interface PictureOfEntry {
  readonly id: string
  readonly media: DiaryMedia
  /** The entry that contains the picture, or whose comment contains it. */
  readonly diary: Diary
}

/** Returns all pictures of these entries and of their comments. */
export const picturesToReview = (diaries: readonly Diary[]): readonly PictureOfEntry[] =>
  diaries.flatMap((diary) =>
    [diary, ...diary.comments]
      .flatMap(({ medias }) => medias)
      .filter(({ mediaType }) => MediaType.isPhoto(mediaType))
      .map((media) => ({ id: `${diary.id} ${media.path}`, media, diary })),
  )

/** Shows a single picture of the random review. A double tap or long press opens the picture's entry. */
export function ReviewPicture({ media, diary }: PictureOfEntry) {
  const detail = useNotifier(diaryDetailProvider)
  const openEntry = () => void detail.initDiary(diary, 'review')
  const taps = useTaps({
    onTap: () => onTapMedia(media, [media], 0),
    onDoubleTap: openEntry,
    onLongPress: openEntry,
  })
  return (
    <button type="button" className={styles.picture} aria-label={DiaryMedia.title(media)} {...taps}>
      <MediaContent media={media} radius={12} />
    </button>
  )
}
