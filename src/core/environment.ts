import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { readServiceKeys, type Services } from './settings/service_keys.ts'

/** What the user can set when starting the app. The README lists the variables. */
export interface Environment {
  /** The folder that contains everything: the data root, the caches and the secrets. */
  readonly home: string
  /** The folder for pictures and videos that the user saves from the diary. */
  readonly album: string
  /** 0 stands for any free port. If undefined, the app uses one of its usual ports. */
  readonly port: number | undefined
  readonly openBrowser: boolean
  /** Time at which the app's clock starts, as an ISO string. */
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
  // With a home folder of its own, as in every test, the app must not write to the user's pictures folder.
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
