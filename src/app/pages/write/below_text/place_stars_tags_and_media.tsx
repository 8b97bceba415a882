/*
 * Puts together what the editor shows under the text. Place and stars are read here from the
 * edited entry, while tags and media watch their own state. Clearing the place writes an empty
 * text to the entry, and the chip then disappears.
 */
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { XIcon } from '@phosphor-icons/react/X'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import chip from '#app/widgets/chips/chip.module.css'
import { EditReadRating } from '#app/widgets/fields/star_rating/rating_of_edited_entry.tsx'
import { S } from '#common/texts/s.ts'
import { DiaryEditImage } from './attached_media_strip.tsx'
import { EditTagsList } from './edit_tags_list.tsx'
import styles from './place_stars_tags_and_media.module.css'

/** Shows the details of an entry below its text in the editor: place, stars, tags and media. */
export function PlaceStarsTagsAndMedia() {
  const info = useNotifier(diaryEditInfoProvider)
  // Trimmed, so a place of nothing but spaces counts as empty and gets no chip.
  const place = useWatch(diaryEditInfoProvider, (diary) => diary?.location.trim() ?? '')
  const star = useWatch(diaryEditInfoProvider, (diary) => diary?.star ?? 0)
  // Place and stars share one row, which appears if either is set. With a place and 0 stars, both
  // the chip and the rating with 0 are shown. With no place and 0 stars, the row is left out.
  return (
    <div className={styles.details}>
      {(place !== '' || star > 0) && (
        <div className={styles.row}>
          {place !== '' && (
            <span className={`${chip.chip} ${chip.location} ${styles.place}`}>
              <MapPinIcon className={chip.icon} size={13} weight="fill" />
              <span className={chip.words}>{place}</span>
              <button
                type="button"
                className={styles.clear}
                aria-label={S.clear}
                onClick={() => info.changeLocation('')}
              >
                <XIcon size={13} weight="bold" />
              </button>
            </span>
          )}
          <EditReadRating rating={star} />
        </div>
      )}
      <EditTagsList />
      <DiaryEditImage />
    </div>
  )
}
