import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import type { WidgetConfig } from '#common/records/widgets/widget_config.ts'

/** The parts of the record that belong to one widget each. */
export type WidgetPart = Exclude<keyof WidgetConfig, 'enableWidget'>

/** How the widgets are to be. Changes show in the previews; the widgets follow when the person saves. */
class WidgetConfigState extends RecordNotifier<'widget_config'> {
  constructor() {
    super('widget_config')
  }

  edit<Part extends WidgetPart>(part: Part, changes: Partial<WidgetConfig[Part]>): void {
    this.state = { ...this.state, [part]: { ...this.state[part], ...changes } }
  }

  /** Answers whether they are saved. */
  save(): Promise<boolean> {
    return this.replace(this.state)
  }
}

export const widgetConfigStateProvider = notifierProvider(
  'widgetConfigStateProvider',
  () => new WidgetConfigState(),
  { autoDispose: true },
)
