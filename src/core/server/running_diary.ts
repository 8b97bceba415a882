import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { invitationOf } from '#common/calls/proof.ts'
import { machineTime } from '#common/time/clock.ts'

/** Where the diary can be reached, and by which build of it. */
export interface OpenDiary {
  readonly address: string
  readonly build: string
}

const addressFile = (home: string) => join(home, 'support', 'address')
const doorFile = (home: string) => join(home, 'support', 'diary.html')

/** Tells those who find the diary locked. */
export function publishAddress(home: string, { address, build }: OpenDiary): void {
  writeFileSync(addressFile(home), `${address} ${build}`, { mode: 0o600 })
}

/** Nothing while whoever has the lock is still on the way, or serves no pages. */
export function findRunningDiary(home: string): OpenDiary | undefined {
  if (!existsSync(addressFile(home))) return undefined
  const [address, build = ''] = readFileSync(addressFile(home), 'utf8').split(' ')
  return address ? { address, build } : undefined
}

/**
 * Makes a file by which a browser comes to the diary. Everybody on this computer can see what a program was started
 * with, so the address itself must not stand there. The file is for its owner only, and works once within a minute.
 */
export function createInvitationFile(home: string, address: string): string {
  const url = new URL(address)
  const key = url.searchParams.get('key') ?? ''
  url.search = new URLSearchParams({ invitation: invitationOf(key, machineTime()) }).toString()
  writeFileSync(doorFile(home), `<meta http-equiv="refresh" content="0; url=${url}">`, { mode: 0o600 })
  return doorFile(home)
}

/** Whoever had the diary before is there no more. */
export function clearAddress(home: string): void {
  for (const left of [addressFile(home), doorFile(home)]) rmSync(left, { force: true })
}
