import { HashIcon } from '@phosphor-icons/react/Hash'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import type { StatisticalCountItem } from '#common/records/statistics/mood_place_or_tag_count.ts'
import { S } from '#common/texts/s.ts'
import styles from './statistical.module.css'

const icons = { tag: HashIcon, place: MapPinIcon }

interface Props {
  readonly title: string
  readonly icon: keyof typeof icons
  /** Tags or places, sorted by how often they are used, the most frequent first. */
  readonly items: readonly StatisticalCountItem[]
  readonly onTap: (item: StatisticalCountItem) => unknown
}

/** Lists the most frequent tags or places. Each row has a bar whose length is relative to the first row's count. */
export function TagOrPlaceRanking({ title, icon, items, onTap }: Props) {
  const Icon = icons[icon]
  const most = items[0]?.count ?? 0
  if (items.length === 0) return <EmptyRanking title={title} />
  return (
    <section className={styles.card}>
      <h2>{title}</h2>
      {items.map((item) => (
        <button
          key={item.id ?? item.title}
          type="button"
          className={styles.rank}
          style={{ '--share': `${(item.count / most) * 100}%` }}
          onClick={() => onTap(item)}
        >
          <Icon size={20} />
          <span>{item.title}</span> <span>{item.count}</span>
        </button>
      ))}
    </section>
  )
}

export function EmptyRanking({ title }: { readonly title: string }) {
  return (
    <section className={`${styles.card} ${styles.none}`}>
      <h2>{title}</h2>
      {S.nothingHere}
    </section>
  )
}
