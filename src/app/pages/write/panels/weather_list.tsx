/*
 * Offers the weather choices that the preferences turn on, as a group of icons and a group of
 * emojis. Each choice, and the clear button too, goes through one function that gives haptic
 * feedback and closes the panel with a string. The opener gets that string and has to store it, as
 * nothing is saved here.
 */
import { EraserIcon } from '@phosphor-icons/react/Eraser'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { haptics } from '#app/layers/haptics.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import {
  diaryConfigStateProvider,
  emojiWeathersProvider,
} from '#app/state/preferences/general_preferences.ts'
import { AppCircleSecondaryView } from '#app/widgets/buttons/app_circle_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { WeatherIcon } from '#app/widgets/icons/weather_icon.tsx'
import { Weather, weathers } from '#common/records/entries/weather.ts'
import { S } from '#common/texts/s.ts'
import styles from './panels.module.css'

export const weatherSelectorPageName = '/weatherSelector'

/** Lets the user choose the weather of an entry: one with a name, or an emoji. Returns an empty string for none. */
export function WeatherList() {
  // Two independent switches: with one off, its group stays empty, and with both off just the
  // clear and settings buttons remain.
  const { normalWeather, emojiWeather } = useWatch(diaryConfigStateProvider)
  const emojis = useWatch(emojiWeathersProvider)
  // Named weathers and emojis are answered in the same way, so the opener gets a plain string with
  // no mark of which group it came from.
  const choose = (weather: string) => {
    haptics.selectionClick()
    NavigationHelper.dismissTopDialog(weatherSelectorPageName, weather)
  }
  // A named weather is answered with its entry from weathers, not with the readable label that
  // screen readers get. The settings button doesn't call choose, so it answers nothing.
  return (
    <>
      <ScreenReaderTitle text={S.weather} />
      <div className={styles.actions}>
        <AppCircleSecondaryView icon={EraserIcon} label={S.clear} onTap={() => choose('')} />
        <div className={styles.gear}>
          <IconButton label={S.settings} onTap={() => void NavigationHelper.goUISettings(3)}>
            <GearSixIcon size={22} />
          </IconButton>
        </div>
      </div>
      <div className={styles.weathers}>
        {normalWeather &&
          weathers.map((weather) => (
            <button
              key={weather}
              type="button"
              aria-label={Weather.toWeather(weather)}
              onClick={() => choose(weather)}
            >
              <WeatherIcon weather={weather} size={24} />
            </button>
          ))}
      </div>
      <div className={styles.weathers}>
        {emojiWeather &&
          emojis.map((emoji) => (
            <button key={emoji} type="button" onClick={() => choose(emoji)}>
              {emoji}
            </button>
          ))}
      </div>
    </>
  )
}
