/*
 * Keeps a single on/off preference under its own storage key.
 */
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'

/** Whether new entries get the current location automatically. */
class AutoLocation extends SettingNotifier<boolean> {
  /**
   * The strict comparison makes a missing value, or the text 'true', count as off.
   */
  protected fromStored = (stored: unknown) => stored === true
  protected toStored = (isOn: boolean) => isOn

  constructor() {
    super('auto_location_on_new_diary')
  }

  update(isOn: boolean): void {
    void this.replace(isOn)
  }
}

export const autoLocationProvider = notifierProvider('autoLocationProvider', () => new AutoLocation())
