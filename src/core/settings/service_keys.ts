import type { ServiceKeys } from '#common/records/sync/to_sync_config.ts'
import standard from '../../../services.json'

/** The standard values of `services.json`, each replaced by a variable of its name: `DIARY_BAIDU_APP_KEY`. */
export function readServiceKeys(variables: NodeJS.ProcessEnv): ServiceKeys {
  const keys = Object.entries(standard).map(([name, value]) => [name, variables[variableName(name)] || value])
  return Object.fromEntries(keys)
}

function variableName(key: string): string {
  return `DIARY_${key.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`
}
