import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { createBrowserInvitation } from '#common/calls/page_access_key.ts'
import { systemTime } from '#common/time/clock.ts'

/** Address and build of a core that has the diary open. */
export interface RunningCore {
  readonly address: string
  readonly build: string
}

const addressFile = (home: string) => join(home, 'support', 'address')
const invitationFile = (home: string) => join(home, 'support', 'diary.html')

/** Writes the address of this core to a file. A second process finds it there if the diary is already open. */
export function publishAddress(home: string, { address, build }: RunningCore): void {
  writeFileSync(addressFile(home), `${address} ${build}`, { mode: 0o600 })
}

/**
 * Returns the address and build of the core that has the diary open. Returns undefined if that process is still starting, or
 * serves no pages.
 */
export function findRunningCore(home: string): RunningCore | undefined {
  if (!existsSync(addressFile(home))) return undefined
  const [address, build = ''] = readFileSync(addressFile(home), 'utf8').split(' ')
  return address ? { address, build } : undefined
}

/**
 * Creates an HTML file that opens the diary in a browser. The address contains the key, and other users of this computer can
 * see the arguments of a started program. So the program gets the path of this file instead. Only its owner can read it, and
 * its invitation works once and for one minute.
 */
export function createInvitationFile(home: string, address: string): string {
  const url = new URL(address)
  const key = url.searchParams.get('key') ?? ''
  url.search = new URLSearchParams({ invitation: createBrowserInvitation(key, systemTime()) }).toString()
  writeFileSync(invitationFile(home), `<meta http-equiv="refresh" content="0; url=${url}">`, { mode: 0o600 })
  return invitationFile(home)
}

/** Deletes the files with the address and the invitation, which a process that has ended has left. */
export function clearAddress(home: string): void {
  for (const left of [addressFile(home), invitationFile(home)]) rmSync(left, { force: true })
}
