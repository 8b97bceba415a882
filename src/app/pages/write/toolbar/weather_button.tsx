/*
 * Shows the entry's weather on the button and lets the user choose another from an attached list.
 * Both gestures write to `diaryEditInfoProvider`, which the button's state watches.
 */
import { SunIcon } from '@phosphor-icons/react/Sun'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { WeatherList, weatherSelectorPageName } from '#app/pages/write/panels/weather_list.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { WeatherIcon } from '#app/widgets/icons/weather_icon.tsx'
import { Weather, weathers } from '#common/records/entries/weather.ts'
import { S } from '#common/texts/s.ts'

/**
 * Created once per weather when the module loads. Components created during a render would be new
 * types each time, and React would mount them anew.
 */
const icons = Object.fromEntries(
  weathers.map((weather) => [weather, ({ size = 22 }) => <WeatherIcon weather={weather} size={size} />]),
) as Readonly<Record<Weather, ToolbarIcon>>

export const weatherButton: EditButton = {
  id: 'weather',
  label: () => S.weather,
  icon: SunIcon,
  useButtonState() {
    const weather = useWatch(diaryEditInfoProvider, (diary) => diary?.weather ?? '')
    // The entry stores a plain string. A known name gets its weather icon and counts as set; other
    // text is drawn by `MoodIcon` and doesn't count as set.
    const name = Weather.fromName(weather)
    return {
      icon: name && icons[name],
      customIcon: weather && !name ? <MoodIcon mood={weather} size={28} /> : undefined,
      isSet: name !== undefined,
    }
  },
  async onTap({ ref }, button) {
    const weather = await NavigationHelper.showAttached<string>(button, <WeatherList />, {
      tag: weatherSelectorPageName,
    })
    // Null leaves the weather as it was; any string is written.
    if (weather !== null) ref.notifier(diaryEditInfoProvider).changeWeather(weather)
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeWeather(''),
}
