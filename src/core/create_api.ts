import type { Api } from './api.ts'
import { createDeviceApi } from './device/create_device_api.ts'
import { createErrorsApi } from './errors/create_errors_api.ts'
import { createFilesApi } from './files/create_files_api.ts'
import type { Locator } from './locator.ts'
import { createSessionApi } from './server/session.ts'
import { createSettingsApi } from './settings/create_settings_api.ts'

/** Everything that the page can ask of this core. */
export function createApi(locator: Locator, build: string): Api {
  return {
    session: createSessionApi(locator, build),
    settings: createSettingsApi(locator),
    errors: createErrorsApi(locator),
    files: createFilesApi(locator),
    device: createDeviceApi(locator),
  }
}
