import { invitationOf, sharingKeyOf } from '#common/calls/proof.ts'
import { machineTime } from '#common/time/clock.ts'
import { core } from './core.ts'
import { storedKey } from './diary_key.ts'
import { retryCallInBackground } from './retry_call.ts'
import { unsavedPrefix } from './unsaved_storage.ts'

/**
 * The diary lives at `localhost`, where a browser makes device keys. Bookmarks and installed programs from before open it at
 * the number: their page goes over with all that it keeps. Answers whether it does.
 */
export async function redirectToLocalhost(): Promise<boolean> {
  if (location.hostname !== '127.0.0.1') return false
  const key = storedKey()
  const about = new URLSearchParams(location.search)
  if (key) {
    // Nothing of it may get lost. What can't be taken over now stays here, and so does the page.
    if (!(await handOver(key).catch(() => false))) return false
    about.set('invitation', invitationOf(key, machineTime()))
  }
  location.replace(`http://localhost:${location.port}/?${about}`)
  return true
}

async function handOver(key: string): Promise<boolean> {
  // A page that still lives saves what it keeps itself.
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  const names = Object.keys(localStorage).filter(
    (name) => name.startsWith(unsavedPrefix) && !held.some((lock) => lock.name && name.endsWith(lock.name)),
  )
  if (names.length === 0) return true
  const kept = Object.fromEntries(names.map((name) => [name, localStorage.getItem(name)]))
  const { ok } = await fetch(`/moved?sharing=${sharingKeyOf(key)}`, {
    method: 'POST',
    body: JSON.stringify(kept),
  })
  if (ok) for (const name of names) localStorage.removeItem(name)
  return ok
}

/** Takes in what such pages have handed over. What has no room in the browser waits on. */
export async function adoptMovedStorage(): Promise<void> {
  const moved = Object.entries(await retryCallInBackground(() => core.session.moved()))
  if (moved.length === 0) return
  for (const [name, text] of moved) localStorage.setItem(name, text)
  await retryCallInBackground(() => core.session.forgetMoved(moved.map(([name]) => name)))
}
