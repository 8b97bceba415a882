/*
 * Shows two groups of weathers for a settings page: a fixed list with icons, and emojis the user
 * can switch on and off. Both rows of emoji buttons in EmojiWeathers call the same handler, which
 * updates the diary config through its notifier. The watched list then decides what appears in the
 * upper row and which buttons below are pressed.
 */
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider, emojiWeathersProvider } from '#app/state/preferences/diary_config_state.ts'
import { WeatherIcon } from '#app/widgets/signs/weather_icon.tsx'
import { offeredEmojiWeathers, Weather, weathers } from '#common/records/entries/weather.ts'
import styles from './weathers.module.css'

/** The weathers that have a name, to look at. */
export function NormalWeathers() {
  return (
    <ul className={styles.named}>
      {weathers.map((weather) => (
        <li key={weather}>
          <WeatherIcon weather={weather} size={18} />
          {Weather.toWeather(weather)}
        </li>
      ))}
    </ul>
  )
}

/** The person's own weathers, in the order in which they were chosen, and all that there are. */
export function EmojiWeathers() {
  const config = useNotifier(diaryConfigStateProvider)
  const chosen = useWatch(emojiWeathersProvider)
  const change = (emoji: string) => {
    haptics.selectionClick()
    // The second argument is true to add and false to remove. A tap in the upper row therefore
    // removes, since that row holds just chosen emojis, while a tap below can do either.
    config.addOrRemoveEmojiWeather(emoji, !chosen.includes(emoji))
  }
  return (
    <div className={styles.emojis}>
      {chosen.length > 0 && (
        <div className={styles.chosen}>
          {chosen.map((emoji) => (
            <button key={emoji} type="button" className={styles.sky} onClick={() => change(emoji)}>
              {emoji}
            </button>
          ))}
        </div>
      )}
      <div className={styles.offered}>
        {offeredEmojiWeathers.map((emoji) => (
          <button
            key={emoji}
            type="button"
            className={styles.sky}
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
