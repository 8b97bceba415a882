import { PlayIcon } from '@phosphor-icons/react/Play'
import styles from './media_signs.module.css'

/** In the middle of a film's still. */
export function PlaySign({ size }: { readonly size: number }) {
  return <PlayIcon className={styles.play} size={size} weight="fill" />
}

/** In the corner of a photograph that moves. */
export function LivePhotoView() {
  return (
    <span className={styles.live}>
      LIVE
      <svg viewBox="0 0 12 12" width={12} height={12} fill="none" stroke="currentColor" aria-hidden>
        <circle cx={6} cy={6} r={1.5} fill="currentColor" stroke="none" />
        <circle cx={6} cy={6} r={3} />
        <circle cx={6} cy={6} r={5.25} strokeDasharray="0.9 0.75" />
      </svg>
    </span>
  )
}
