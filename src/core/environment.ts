import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { readServiceKeys, type Services } from './settings/service_keys.ts'

/** What the person who starts the diary can set; the README lists it. */
export interface Environment {
  /** The folder that holds everything: the data root, the caches and the secrets. */
  readonly home: string
  /** The folder that takes the pictures and videos which the person saves out of the diary. */
  readonly album: string
  /** 0 takes any free port; left out, the diary looks for one of its usual ones. */
  readonly port: number | undefined
  readonly openBrowser: boolean
  /** The ISO instant at which the clock starts. */
  readonly clockStart: string | undefined
  /** How this build is registered with the cloud drives, and whom it asks for addresses. */
  readonly services: Services
}

export function readEnvironment(variables: NodeJS.ProcessEnv): Environment {
  const port = variables.PORT ? Number(variables.PORT) : undefined
  if (port !== undefined && !(Number.isInteger(port) && port >= 0 && port <= 65_535)) {
    throw new Error(`PORT is no port number: ${variables.PORT}`)
  }
  const home = resolve(variables.DIARY_HOME || join(homedir(), 'CalvorinDiary'))
  // A diary with a place of its own, as every test has, keeps the person's pictures folder out of it.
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
