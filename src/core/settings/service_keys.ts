import type { ServiceKeys } from '#common/records/sync/to_sync_config.ts'
import standard from '../../../services.json'

/** What the diary asks of others, beside the places where it keeps devices in step. */
export interface Services extends ServiceKeys {
  /** A geocoding service that answers as Nominatim does; empty for none. */
  readonly geocoder: string
  /** The map programs of this device, as "baidu,amap,tencent,google"; empty for none. */
  readonly mapApps: string
  /** The maker's servers, as "https://…"; empty for none. */
  readonly accountServer: string
  readonly marketServer: string
  /** 16 letters and digits each, the same as on the account server. */
  readonly accountCipherKey: string
  readonly accountCipherIv: string
  /** The addresses of those who may approve what others hand in to the market, parted by commas. */
  readonly reviewers: string
}

/** The standard values of `services.json`, each replaced by a variable of its name: `DIARY_BAIDU_APP_KEY`. */
export function readServiceKeys(variables: NodeJS.ProcessEnv): Services {
  const keys = Object.entries(standard).map(([name, value]) => [name, variables[variableName(name)] || value])
  return Object.fromEntries(keys)
}

function variableName(key: string): string {
  return `DIARY_${key.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`
}
