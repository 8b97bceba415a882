import { ErrorLog } from '#core/errors/error_log.ts'
import { DiaryLock } from '#core/lock/diary_lock.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { HomeWidgets } from './home_widgets.ts'
import { readWidgetData } from './read_widget_data.ts'

const shownSettings = ['widget_config', 'user', 'diary_preference']

export function registerWidgetUpdates(locator: ServiceLocator): void {
  locator.registerLazySingleton(HomeWidgets, () => {
    const report = (error: unknown) =>
      locator.get(ErrorLog).report(error, (error as Error | undefined)?.stack)
    const widgets = new HomeWidgets((seed) => readWidgetData(locator, seed), report)
    locator.get(DiaryLock).onStateChange(() => widgets.send())
    locator.get(PageEventBus).onEvent((event) => event === 'dataChanged' && widgets.update())
    locator.get(KeyValueStore).onChanged((key) => shownSettings.includes(key) && widgets.update())
    return widgets
  })
}
