import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { readServiceKeys, type Services } from './settings/service_keys.ts'

/** Options that the user can set by environment variables when starting the app. The README lists them. */
export interface Environment {
  /** Folder that contains all files of the app: the data root, the caches and the secrets. */
  readonly home: string
  /** The folder for pictures and videos that the user saves from the diary. */
  readonly album: string
  /** Port of the app's server. 0 stands for any free port. If undefined, the app uses one of its usual ports. */
  readonly port: number | undefined
  readonly openBrowser: boolean
  /** Date and time at which the app's clock starts, as an ISO string. By default the current time. */
  readonly clockStart: string | undefined
  /** Keys and addresses of external services, such as cloud drives. */
  readonly services: Services
}

export function readEnvironment(variables: NodeJS.ProcessEnv): Environment {
  const port = variables.PORT ? Number(variables.PORT) : undefined
  if (port !== undefined && !(Number.isInteger(port) && port >= 0 && port <= 65_535)) {
    throw new Error(`PORT is no port number: ${variables.PORT}`)
  }
  const home = resolve(variables.DIARY_HOME || join(homedir(), 'CalvorinDiary'))
  // If `DIARY_HOME` is set, as in every test, the app must not save pictures in the user's own pictures folder.
  const usualAlbum = variables.DIARY_HOME ? join(home, 'album') : join(homedir(), 'Pictures', 'CalvorinDiary')
  return {
    home,
    album: resolve(variables.DIARY_ALBUM || usualAlbum),
    port,
    openBrowser: variables.DIARY_OPEN !== '0',
    clockStart: variables.DIARY_NOW || undefined,
    services: readServiceKeys(variables),
  }
}
