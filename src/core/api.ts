import type { SettingValue } from '../common/settings/setting_value.ts'
import type { DeviceApi } from './device/device_api.ts'
import type { ErrorsApi } from './errors/errors_api.ts'
import type { FilesApi } from './files/files_api.ts'
import type { SessionApi } from './server/session_api.ts'
import type { SettingsApi } from './settings/settings_api.ts'

export type { SessionStart } from './server/session_api.ts'

/**
 * All that the page may ask of the core. Arguments and results are plain JSON values.
 * Each service's contract stands in its own folder; none of them may import anything but common types.
 */
export interface Api {
  readonly session: SessionApi
  readonly settings: SettingsApi
  readonly errors: ErrorsApi
  readonly files: FilesApi
  readonly device: DeviceApi
}

/** What the core says without being asked. */
export interface CoreEvents {
  /** The core itself changed a stored value; null stands for a removed key. */
  settingChanged: { readonly key: string; readonly value: SettingValue | null }
}
