import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import styles from './seek_bar.module.css'

interface Props {
  /** Playback position in seconds. `duration` and the argument of `onSeek` are in seconds, too. */
  readonly position: number
  readonly duration: number
  readonly onSeek: (position: number) => void
}

/** Slider with the playback position of a video or audio file. The user can drag it. */
export function SeekBar({ position, duration, onSeek }: Props) {
  return (
    <input
      type="range"
      className={styles.bar}
      style={{ '--played': `${duration > 0 ? (position / duration) * 100 : 0}%` }}
      min={0}
      max={duration}
      step="any"
      value={position}
      aria-label={S.playbackPosition}
      aria-valuetext={formatDuration(position)}
      onChange={({ target }) => onSeek(target.valueAsNumber)}
    />
  )
}
