import { XIcon } from '@phosphor-icons/react/X'
import { useRef } from 'react'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './media_tile.module.css'

interface Props {
  readonly media: DiaryMedia
  /** Called with the tile when the user taps the media, so that a menu can open beside the tile. */
  readonly onTap: (tile: HTMLElement) => void
  readonly onDelete: () => void
}

/** A photo, video, recording or file of an entry or comment, with a button that removes it. */
export function MediaTile({ media, onTap, onDelete }: Props) {
  const tile = useRef<HTMLSpanElement>(null)
  return (
    <span ref={tile} className={styles.tile}>
      <MediaGridView media={media} onTap={() => tile.current && onTap(tile.current)} />
      <button type="button" className={styles.delete} aria-label={S.delete} onClick={onDelete}>
        <XIcon size={14} weight="bold" />
      </button>
    </span>
  )
}
