import type { SettingValue } from '#common/settings/setting_value.ts'

export interface SettingsApi {
  /**
   * `put` and `remove` resolve when the change is on the disk. They return the current value of the setting, since the core may
   * have changed it meanwhile.
   */
  put(key: string, value: SettingValue): Promise<SettingValue | null>
  remove(key: string): Promise<SettingValue | null>
  /** Returns a setting with its tokens and passwords, for pages that must show them. */
  reveal(key: string): SettingValue | null
}
