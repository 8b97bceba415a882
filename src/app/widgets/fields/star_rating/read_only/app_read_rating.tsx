import { StarIcon } from '@phosphor-icons/react/Star'
import { S } from '#common/texts/s.ts'
import styles from './app_read_rating.module.css'

interface Props {
  /** The rating as a number of stars, from 0 to 5 in steps of 0.5. */
  readonly rating: number
  /** Width in px of the area for one star. The star itself is a little smaller. */
  readonly size: number
  /** Colour of the stars that aren't filled. Undefined: a pale shade of the surrounding text colour. */
  readonly color?: string
}

/** Shows a rating as five stars, which the user can't change. */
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
