/*
 * Draws a ranking as a card of buttons, with one icon for all rows and a fill that shows each
 * count relative to the first. It relies on the caller's order and doesn't sort.
 */
import { HashIcon } from '@phosphor-icons/react/Hash'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import type { StatisticalCountItem } from '#common/records/statistics/statistical_count_item.ts'
import { S } from '#common/texts/s.ts'
import styles from './statistical.module.css'

const signs = { tag: HashIcon, place: MapPinIcon }

interface Props {
  readonly title: string
  readonly sign: keyof typeof signs
  /** The most frequent first. */
  readonly items: readonly StatisticalCountItem[]
  readonly onTap: (item: StatisticalCountItem) => unknown
}

/** What was chosen most often; each row is filled by its share of the first one. */
export function RankingView({ title, sign, items, onTap }: Props) {
  const Sign = signs[sign]
  // The measure for the fills: counts of 8, 4 and 2 give shares of 100%, 50% and 25%. If a later
  // item had the highest count, its share would exceed 100%. The fallback 0 is never divided by,
  // because an empty list returns on the next line.
  const most = items[0]?.count ?? 0
  if (items.length === 0) return <NoRanking title={title} />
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
          <Sign size={20} />
          <span>{item.title}</span> <span>{item.count}</span>
        </button>
      ))}
    </section>
  )
}

export function NoRanking({ title }: { readonly title: string }) {
  return (
    <section className={`${styles.card} ${styles.none}`}>
      <h2>{title}</h2>
      {S.nothingHere}
    </section>
  )
}
