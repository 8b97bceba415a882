import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import {
  diaryConfigStateProvider,
  emojiWeathersProvider,
} from '#app/state/preferences/general_preferences.ts'
import { WeatherIcon } from '#app/widgets/icons/weather_icon.tsx'
import { emojiWeatherChoices, Weather, weathers } from '#common/records/entries/weather.ts'
import styles from './weather_settings.module.css'

/** Lists the kinds of weather that have a name. The user can't change this list. */
export function BuiltInWeatherList() {
  return (
    <ul className={styles.namedWeathers}>
      {weathers.map((weather) => (
        <li key={weather}>
          <WeatherIcon weather={weather} size={18} />
          {Weather.toWeather(weather)}
        </li>
      ))}
    </ul>
  )
}

/**
 * Lets the user select the emojis that can be chosen as weather. The selected ones come first, in their order, and all
 * available ones below.
 */
export function OfferedWeatherEmojis() {
  const config = useNotifier(diaryConfigStateProvider)
  const chosen = useWatch(emojiWeathersProvider)
  const change = (emoji: string) => {
    haptics.selectionClick()
    config.addOrRemoveEmojiWeather(emoji, !chosen.includes(emoji))
  }
  return (
    <div className={styles.emojis}>
      {chosen.length > 0 && (
        <div className={styles.chosen}>
          {chosen.map((emoji) => (
            <button key={emoji} type="button" className={styles.emoji} onClick={() => change(emoji)}>
              {emoji}
            </button>
          ))}
        </div>
      )}
      <div className={styles.offered}>
        {emojiWeatherChoices.map((emoji) => (
          <button
            key={emoji}
            type="button"
            className={styles.emoji}
            aria-pressed={chosen.includes(emoji)}
            onClick={() => change(emoji)}
          >
            {emoji}
          </button>
        ))}
      </div>
    </div>
  )
}
