import type { SettingValue } from '#common/settings/setting_value.ts'

export interface SettingsApi {
  /** These two answer once it is on the disk, with what stands there now: the core may have changed it meanwhile. */
  put(key: string, value: SettingValue): Promise<SettingValue | null>
  remove(key: string): Promise<SettingValue | null>
  /** The value with its tokens and passwords, for a page that has to show them. */
  reveal(key: string): SettingValue | null
}
