import type { SettingValue } from '../common/settings/setting_value.ts'
import type { SessionApi } from './server/session_api.ts'
import type { SettingsApi } from './settings/settings_api.ts'

/**
 * All that the page may ask of the core. Arguments and results are plain JSON values.
 * Each service's contract stands in its own folder; none of them may import anything but common types.
 */
export interface Api {
  readonly session: SessionApi
  readonly settings: SettingsApi
}

/** What the core says without being asked. */
export interface CoreEvents {
  /** The core itself changed a stored value; null stands for a removed key. */
  settingChanged: { readonly key: string; readonly value: SettingValue | null }
}
