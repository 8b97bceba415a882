import { StarIcon } from '@phosphor-icons/react/Star'
import { S } from '#common/texts/s.ts'
import styles from './app_read_rating.module.css'

interface Props {
  /** Number of stars, from 0 to 5 in steps of 0.5. */
  readonly rating: number
  /** Width of one star's area in px. The star itself is a little smaller. */
  readonly size: number
  /** Base colour of the stars that aren't filled. */
  readonly color?: string
}

/** Shows a rating as five stars. The user can't change it here. */
export function AppReadRating({ rating, size, color }: Props) {
  const icon = { size: size * 0.78, weight: 'fill' } as const
  return (
    <span className={styles.stars} style={{ color }} role="img" aria-label={`${S.rating} ${rating}`}>
      {[1, 2, 3, 4, 5].map((star) => (
        <span key={star} className={styles.star} style={{ width: size, height: size }}>
          <StarIcon {...icon} />
          {rating > star - 1 && (
            <StarIcon {...icon} className={`${styles.filled} ${rating < star ? styles.half : ''}`} />
          )}
        </span>
      ))}
    </span>
  )
}

/** The rating in the editor. An entry without a rating shows nothing. */
export function EditReadRating({ rating }: { readonly rating: number }) {
  return (
    rating > 0 && (
      <span className={styles.box}>
        <AppReadRating rating={rating} size={18} />
      </span>
    )
  )
}
