import type { SettingValue } from '../../common/settings/setting_value.ts'

export interface SettingsApi {
  /** Answers once the value is on the disk. */
  put(key: string, value: SettingValue): Promise<void>
  remove(key: string): Promise<void>
}
