import styles from './rating_of_edited_entry.module.css'
import { AppReadRating } from './read_only/app_read_rating.tsx'

/** The rating of the entry that the user is editing. An entry without a rating shows nothing. */
export function EditReadRating({ rating }: { readonly rating: number }) {
  return (
    rating > 0 && (
      <span className={styles.box}>
        <AppReadRating rating={rating} size={18} />
      </span>
    )
  )
}
