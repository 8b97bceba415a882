import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { WeatherIcon } from '#app/widgets/icons/weather_icon.tsx'
import { Weather } from '#common/records/entries/weather.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import type { FilterInfo } from '#common/records/search/search_info.ts'
import styles from './search_chip.module.css'

interface Props {
  readonly onTap: () => void
  readonly isOn?: boolean
  readonly children: ReactNode
}

/** Small button in the filter rows above the search results. */
export function SearchChipCell({ onTap, isOn = false, children }: Props) {
  return (
    <button type="button" className={styles.chip} data-on={isOn} onClick={() => onTap()}>
      {children}
    </button>
  )
}

/** Button for a search filter, such as a tag or a mood, with the number of entries that match it. */
export function FilterValueChip({ filter, count = 0, ...chip }: Omit<Props, 'children'> & FilterCount) {
  return (
    <SearchChipCell {...chip}>
      <FilterName {...filter} />
      {count > 0 && <span className={styles.count}>({count})</span>}
    </SearchChipCell>
  )
}

interface FilterCount {
  readonly filter: FilterInfo
  readonly count?: number
}

function FilterName({ filterType, name }: FilterInfo) {
  const tag = useWatch(tagByIdProvider, (tags) => tags.get(name))
  if (filterType === 'tag') return `#${tag?.tag ?? ''}`
  if (filterType === 'mood' && DiaryMood.isAssetsEmoji(name)) {
    return (
      <span className={styles.mood}>
        <MoodIcon mood={name} size={20} />
      </span>
    )
  }
  const weather = filterType === 'weather' && Weather.fromName(name)
  if (!weather) return name
  return (
    <span role="img" aria-label={Weather.toWeather(weather)}>
      <WeatherIcon weather={weather} size={16} />
    </span>
  )
}
