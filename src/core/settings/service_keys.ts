import type { AppCredentials } from '#common/records/sync/to_sync_config.ts'
import standard from '../../../services.json'

/** Keys and addresses of all external services, also of those that aren't used for syncing. */
export interface Services extends AppCredentials {
  /** Address of a geocoding service with the same API as Nominatim. Empty if there is none. */
  readonly geocoder: string
  /** The map apps of this device, such as "baidu,amap,tencent,google". Empty if there are none. */
  readonly mapApps: string
  /** Addresses of the publisher's servers, as "https://…". Empty if there are none. */
  readonly accountServer: string
  readonly marketServer: string
  /** Key and initialization vector for AES, 16 letters and digits each. They must match those of the account server. */
  readonly accountCipherKey: string
  readonly accountCipherIv: string
  /** E-mail addresses of the users who may approve submissions to the market, separated by commas. */
  readonly reviewers: string
}

/**
 * Returns the keys and addresses in `services.json`. An environment variable replaces the value of the same name:
 * `DIARY_BAIDU_APP_KEY` stands for `baiduAppKey`.
 */
export function readServiceKeys(variables: NodeJS.ProcessEnv): Services {
  const keys = Object.entries(standard).map(([name, value]) => [name, variables[variableName(name)] || value])
  return Object.fromEntries(keys)
}

function variableName(key: string): string {
  return `DIARY_${key.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`
}
