import { useCard } from '#app/state/entries/card_context.ts'
import { AppReadRating } from '#app/widgets/fields/star_rating/read_only/app_read_rating.tsx'
import styles from './card_header.module.css'
import { DiaryMoreButton } from './diary_more_button.tsx'
import { DiaryTimeView } from './diary_time_view.tsx'

interface Props {
  readonly showsMoodPicture?: boolean
  readonly hasMoreButton?: boolean
}

/** First line of a card, with the time, the stars and a button for the menu. */
export function CardHeader({ showsMoodPicture, hasMoreButton = true }: Props) {
  return (
    <div className={styles.top}>
      <div className={styles.facts}>
        <DiaryTimeView showsMoodPicture={showsMoodPicture} />
        <Stars />
      </div>
      {hasMoreButton && <DiaryMoreButton />}
    </div>
  )
}

export function Stars() {
  const star = useCard().diary.star
  return star > 0 && <AppReadRating rating={star} size={20} />
}
