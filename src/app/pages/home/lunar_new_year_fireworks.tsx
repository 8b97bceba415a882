import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { VomoFestival } from '#common/time/vomo_festival.ts'
import styles from './lunar_new_year_fireworks.module.css'

/** Position of each firework as a share of the page's width and height, and its delay in seconds. */
const rockets = [
  { left: 0.28, bottom: 0.3, delay: 0.2 },
  { left: 0.74, bottom: 0.42, delay: 1.1 },
  { left: 0.5, bottom: 0.22, delay: 2.1 },
] as const

const sparks = Array.from({ length: 14 }, (_, index) => index)

/** Short fireworks over the home page on the days around the lunar new year. */
export function LunarNewYearFireworks() {
  const isTime = useWatch(todayProvider, () => VomoFestival.firework)
  if (!isTime) return null
  return (
    <div className={styles.sky} aria-hidden>
      {rockets.map(({ left, bottom, delay }) => (
        <span
          key={left}
          className={styles.rocket}
          style={{ left: `${left * 100}%`, bottom: `${bottom * 100}%`, '--delay': `${delay}s` }}
        >
          {sparks.map((spark) => (
            <span
              key={spark}
              className={styles.spark}
              style={{ '--angle': `${(spark * 360) / sparks.length}deg`, '--far': spark % 2 ? 46 : 74 }}
            />
          ))}
        </span>
      ))}
    </div>
  )
}
