/*
 * Draws a card with one button per mood, showing its icon and count in the order in which the
 * items arrive. A tap hands the whole item back to the caller.
 */
import styles from '#app/pages/statistical/statistical.module.css'
import { EmptyRanking } from '#app/pages/statistical/tag_or_place_ranking.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import type { StatisticalCountItem } from '#common/records/statistics/mood_place_or_tag_count.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly items: readonly StatisticalCountItem[]
  readonly onTap: (item: StatisticalCountItem) => unknown
}

/** Lists the user's most frequent moods. */
export function MoodTextView({ items, onTap }: Props) {
  if (items.length === 0) return <EmptyRanking title={S.mostRecordedMood} />
  // The title serves both as the React key and as the icon's mood, so it must be unique within the
  // list.
  return (
    <section className={styles.card}>
      <h2>{S.mostRecordedMood}</h2>
      <div className={styles.moods}>
        {items.map((item) => (
          <button key={item.title} type="button" onClick={() => onTap(item)}>
            <MoodIcon mood={item.title} size={40} /> {item.count}
          </button>
        ))}
      </div>
    </section>
  )
}
