import { createBrowserInvitation } from '#common/calls/page_access_key.ts'
import { systemTime } from '#common/time/clock.ts'
import { storedAccessKey } from './access_key.ts'

/**
 * Redirects pages at 127.0.0.1 to `localhost`, because browsers create device keys (WebAuthn) only for names. Returns whether
 * the page is being redirected.
 */
export function redirectToLocalhost(): boolean {
  if (location.hostname !== '127.0.0.1') return false
  const key = storedAccessKey()
  const query = new URLSearchParams(location.search)
  if (key) query.set('invitation', createBrowserInvitation(key, systemTime()))
  location.replace(`http://localhost:${location.port}/?${query}`)
  return true
}
