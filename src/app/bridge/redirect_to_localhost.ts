import { invitationOf, sharingKeyOf } from '#common/calls/proof.ts'
import { machineTime } from '#common/time/clock.ts'
import { core } from './core.ts'
import { storedKey } from './diary_key.ts'
import { retryCallInBackground } from './retry_call.ts'
import { unsavedPrefix } from './unsaved_storage.ts'

/**
 * Redirects pages at 127.0.0.1 to `localhost`, because browsers create device keys (WebAuthn) only for names. Old bookmarks and
 * installed apps still use the IP address. Returns whether the page is being redirected.
 */
export async function redirectToLocalhost(): Promise<boolean> {
  if (location.hostname !== '127.0.0.1') return false
  const key = storedKey()
  const query = new URLSearchParams(location.search)
  if (key) {
    // Unsaved work must not get lost. If it can't be moved now, the page stays at this address.
    if (!(await moveStorage(key).catch(() => false))) return false
    query.set('invitation', invitationOf(key, machineTime()))
  }
  location.replace(`http://localhost:${location.port}/?${query}`)
  return true
}

async function moveStorage(key: string): Promise<boolean> {
  // Pages that are still open hold a lock and save their work themselves.
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  const names = Object.keys(localStorage).filter(
    (name) => name.startsWith(unsavedPrefix) && !held.some((lock) => lock.name && name.endsWith(lock.name)),
  )
  if (names.length === 0) return true
  const unsaved = Object.fromEntries(names.map((name) => [name, localStorage.getItem(name)]))
  const { ok } = await fetch(`/moved?sharing=${sharingKeyOf(key)}`, {
    method: 'POST',
    body: JSON.stringify(unsaved),
  })
  if (ok) for (const name of names) localStorage.removeItem(name)
  return ok
}

/**
 * Copies the work that such pages have sent to the core into this browser's storage. If it doesn't fit, it stays in the core.
 */
export async function adoptMovedStorage(): Promise<void> {
  const moved = Object.entries(await retryCallInBackground(() => core.session.moved()))
  if (moved.length === 0) return
  for (const [name, text] of moved) localStorage.setItem(name, text)
  await retryCallInBackground(() => core.session.forgetMoved(moved.map(([name]) => name)))
}
