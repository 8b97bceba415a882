import { createKeyProof, deriveShareTargetKey } from '#common/calls/page_access_key.ts'

const storageName = 'diary_key'

/** Access key of the diary that this browser has stored for the current origin. */
export const storedAccessKey = (): string | null => localStorage.getItem(storageName)

let candidates: (string | null)[] | undefined

/**
 * Returns the access key to try next. It comes from the start URL or from this browser's storage. A URL can also contain an
 * invitation, which `authenticate` exchanges for the key.
 */
export function accessKey(): string {
  const address = new URLSearchParams(location.search)
  candidates ??= [address.get('key'), storedAccessKey(), address.get('invitation')].filter(Boolean)
  return candidates[0] ?? ''
}

/** Discards the current access key, because any link can contain a wrong one. Returns whether there is another key to try. */
export function rejectAccessKey(): boolean {
  candidates = candidates?.slice(1)
  return accessKey() !== ''
}

export function storeAccessKey(key: string): void {
  candidates = [key]
  localStorage.setItem(storageName, key)
  linkManifest(key)
}

/** Links the web app manifest, with which the user can install the diary as an app. */
function linkManifest(key: string): void {
  const link =
    document.querySelector<HTMLLinkElement>('link[rel="manifest"]') ?? document.createElement('link')
  link.rel = 'manifest'
  link.href = `/diary.webmanifest?sharing=${deriveShareTargetKey(key)}`
  document.head.append(link)
}

interface Credentials {
  /** Access token for media URLs. It is valid until the core ends. */
  readonly token: string
  /** The access key that the page has used, or the one that it got for its invitation. */
  readonly key: string
}

/**
 * Exchanges the first messages of a connection. Page and core prove to each other that they know the access key or invitation,
 * without sending it. For an invitation, the core then returns an access key.
 */
export async function authenticate(socket: WebSocket, host: string, key: string): Promise<Credentials> {
  const challenge = await nextMessage(socket)
  const nonce = crypto.randomUUID()
  const signedValues = [host, challenge, nonce]
  const [, invited] = /^(\d+)\./.exec(key) ?? []
  socket.send(JSON.stringify({ nonce, invited, proof: createKeyProof(key, 'page', ...signedValues) }))
  const { proof, token, key: own = key } = JSON.parse(await nextMessage(socket))
  if (proof !== createKeyProof(key, 'core', ...signedValues))
    throw new Error('This server doesn’t know the diary’s key')
  return { token, key: own }
}

function nextMessage(socket: WebSocket): Promise<string> {
  return new Promise((resolve) => {
    socket.addEventListener('message', ({ data }) => resolve(String(data)), { once: true })
  })
}
