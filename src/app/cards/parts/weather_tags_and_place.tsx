import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { PillIcon } from '@phosphor-icons/react/Pill'
import { PushPinIcon } from '@phosphor-icons/react/PushPin'
import type { ReactNode } from 'react'
import { openMap } from '#app/device/open_map.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import chip from '#app/widgets/chips/chip.module.css'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { WeatherIcon } from '#app/widgets/icons/weather_icon.tsx'
import { Weather } from '#common/records/entries/weather.ts'
import { S } from '#common/texts/s.ts'
import { useIsPinned } from './use_is_pinned.ts'
import styles from './weather_tags_and_place.module.css'

/** A row of chips below an entry's text, and the place on a line of its own. */
export function DiaryMoodLocationAndTag() {
  const { isCapsule, weather, location } = useCard().diary
  const isPinned = useIsPinned()
  const showTag = useWatch(diaryConfigStateProvider, (config) => config.showTag)
  const isShared = useCard().diariesType === 'share'
  const sharesTags = useWatch(shareConfigStateProvider, (config) => config.showTags)
  const place = location.trim()
  return (
    <>
      <div className={`${styles.chips} ${place === '' ? styles.last : ''}`}>
        {isCapsule && (
          <Badge name={S.timeCapsuleTitle}>
            <PillIcon size="1em" weight="fill" />
          </Badge>
        )}
        {isPinned && (
          <Badge name={S.tagPin}>
            <PushPinIcon size="1em" weight="fill" />
          </Badge>
        )}
        {weather !== '' && <DiaryCardWeather weather={weather} />}
        {showTag && (sharesTags || !isShared) && <Tags />}
      </div>
      {place !== '' && (
        <div className={`${styles.chips} ${styles.last}`}>
          <DiaryCardLocation place={place} />
        </div>
      )}
    </>
  )
}

const Badge = ({ name, children }: { readonly name: string; readonly children: ReactNode }) => (
  <span className={`${chip.chip} ${chip.sign} ${chip.tag}`} role="img" aria-label={name}>
    {children}
  </span>
)

function DiaryCardWeather({ weather }: { readonly weather: string }) {
  const named = Weather.fromName(weather)
  const style = `${chip.chip} ${chip.sign} ${chip.weather}`
  if (!named) return <span className={style}>{weather}</span>
  return (
    <span className={style} role="img" aria-label={Weather.toWeather(named)}>
      <WeatherIcon weather={named} size="1em" />
    </span>
  )
}

/** Opens the place on a map. Without coordinates, it searches for entries from the same place. */
function DiaryCardLocation({ place }: { readonly place: string }) {
  const extra = useCard().diary.extra.location
  const type = useCard().diariesType
  const search = useNotifier(searchInfoStateProvider)
  const open = async (button: HTMLElement) => {
    if (await openMap(button, place, extra)) return
    if (type === 'search') search.search(place)
    else search.startSearchByKeyword(place)
  }
  return (
    <button type="button" className={styles.button} onClick={({ currentTarget }) => void open(currentTarget)}>
      <span className={`${chip.chip} ${chip.location}`}>
        <MapPinIcon className={chip.icon} size={13} weight="fill" />
        {place}
      </span>
    </button>
  )
}

/** The entry's tags, in the order in which the user has added them. */
function Tags() {
  const rels = useCard().diary.rels
  const tagById = useWatch(tagByIdProvider)
  const type = useCard().diariesType
  const homePage = useNotifier(homePageStateProvider)
  const tags = rels
    .toSorted((a, b) => a.createTime - b.createTime)
    .flatMap(({ tagId }) => tagById.get(tagId) ?? [])
  return tags.map((tag) =>
    type === 'home' ? (
      <button
        key={tag.id}
        type="button"
        className={styles.button}
        onClick={() => homePage.setAsTag(tag.id, false)}
      >
        <DiaryCardTag tag={tag} />
      </button>
    ) : (
      <DiaryCardTag key={tag.id} tag={tag} />
    ),
  )
}
