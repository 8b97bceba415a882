import { PlayIcon } from '@phosphor-icons/react/Play'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import styles from './media_type_icon.module.css'

interface Props {
  readonly media: DiaryMedia
  /** Size of the play icon on a video in px. */
  readonly size: number
}

/** Icon on a thumbnail that shows that it belongs to a video or a live photo. */
export function MediaTypeIcon({ media: { mediaType }, size }: Props) {
  if (mediaType === 'video') return <PlayIcon className={styles.play} size={size} weight="fill" />
  return mediaType === 'livePhoto' && <LivePhotoView />
}

/** The label in the corner of a live photo. */
export function LivePhotoView() {
  return (
    <span data-live className={styles.live}>
      LIVE
      <svg viewBox="0 0 12 12" width={12} height={12} fill="none" stroke="currentColor" aria-hidden>
        <circle cx={6} cy={6} r={1.5} fill="currentColor" stroke="none" />
        <circle cx={6} cy={6} r={3} />
        <circle cx={6} cy={6} r={5.25} strokeDasharray="0.9 0.75" />
      </svg>
    </span>
  )
}
