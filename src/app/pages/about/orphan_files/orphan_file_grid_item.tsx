import { PlayCircleIcon } from '@phosphor-icons/react/PlayCircle'
import styles from '#app/pages/about/about.module.css'
import { SelectionMark } from '#app/widgets/icons/selection_mark.tsx'
import { MediaContent } from '#app/widgets/media/single_square_tile.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

interface Props {
  readonly file: DiaryMedia
  /** Whether the user has selected the file. Undefined outside of selection mode. */
  readonly isChosen: boolean | undefined
  readonly onTap: () => void
}

/** A media file that no entry uses. An unused video has no thumbnail any more, so its file name is shown. */
export function OrphanFileGridItem({ file, isChosen, onTap }: Props) {
  return (
    <button
      type="button"
      className={styles.file}
      aria-label={file.name}
      {...(isChosen !== undefined && { role: 'checkbox', 'aria-checked': isChosen })}
      onClick={onTap}
    >
      {file.mediaType === 'video' ? (
        <span className={styles.video}>
          <PlayCircleIcon size={24} />
          <span>{file.name}</span>
        </span>
      ) : (
        <MediaContent media={file} radius={6} />
      )}
      {isChosen !== undefined && (
        <span className={styles.selectionMark}>
          <SelectionMark isChosen={isChosen} />
        </span>
      )}
    </button>
  )
}
