import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { WidgetConfig } from '#common/records/widgets/widget_config.ts'

/** Fields of the widget settings that belong to a single widget. */
export type WidgetPart = Exclude<keyof WidgetConfig, 'enableWidget'>

/** Settings of the home screen widgets. Changes show in the previews at once, and in the widgets after `save`. */
class WidgetConfigState extends SettingRecordNotifier<'widget_config'> {
  constructor() {
    super('widget_config')
  }

  edit<Part extends WidgetPart>(part: Part, changes: Partial<WidgetConfig[Part]>): void {
    this.state = { ...this.state, [part]: { ...this.state[part], ...changes } }
  }

  /** Saves the settings, so that the widgets use them. Returns whether that succeeded. */
  save(): Promise<boolean> {
    return this.replace(this.state)
  }
}

export const widgetConfigStateProvider = notifierProvider(
  'widgetConfigStateProvider',
  () => new WidgetConfigState(),
  { autoDispose: true },
)
