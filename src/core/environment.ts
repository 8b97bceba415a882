import { homedir } from 'node:os'
import { join, resolve } from 'node:path'

/** What the person who starts the diary can set; the README lists it. */
export interface Environment {
  /** The folder that holds everything: the data root, the caches and the secrets. */
  readonly home: string
  /** 0 takes any free port. */
  readonly port: number
  readonly openBrowser: boolean
  /** The ISO instant at which the clock starts. */
  readonly clockStart: string | undefined
}

const usualPort = 7310

export function readEnvironment(variables: NodeJS.ProcessEnv): Environment {
  const port = Number(variables.PORT ?? usualPort)
  if (!Number.isInteger(port) || port < 0 || port > 65_535) {
    throw new Error(`PORT is no port number: ${variables.PORT}`)
  }
  return {
    home: resolve(variables.DIARY_HOME || join(homedir(), 'CalvorinDiary')),
    port,
    openBrowser: variables.DIARY_OPEN !== '0',
    clockStart: variables.DIARY_NOW || undefined,
  }
}
