import { proofOf, sharingKeyOf } from '#common/calls/proof.ts'

const place = 'diary_key'

/** The one that this browser has for the diary's address. */
export const storedKey = (): string | null => localStorage.getItem(place)

let keys: (string | null)[] | undefined

/**
 * The start address brings the key, or an invitation to get it; from then on it lies in this browser's storage for the
 * diary's own port.
 */
export function diaryKey(): string {
  const address = new URLSearchParams(location.search)
  keys ??= [address.get('key'), storedKey(), address.get('invitation')].filter(Boolean)
  return keys[0] ?? ''
}

/** Any link can bring a wrong key. Answers whether there is another one to try. */
export function dropDiaryKey(): boolean {
  keys = keys?.slice(1)
  return diaryKey() !== ''
}

export function keepDiaryKey(key: string): void {
  keys = [key]
  localStorage.setItem(place, key)
  linkManifest(key)
}

/** Links the manifest, by which the device takes the diary among its programs. */
function linkManifest(key: string): void {
  const link =
    document.querySelector<HTMLLinkElement>('link[rel="manifest"]') ?? document.createElement('link')
  link.rel = 'manifest'
  link.href = `/diary.webmanifest?sharing=${sharingKeyOf(key)}`
  document.head.append(link)
}

interface Welcome {
  /** The addresses of media carry it until this core ends. */
  readonly token: string
  /** The one that was given, or the one that it was an invitation to. */
  readonly key: string
}

/** The first words on every line: each end shows the other that it knows the key. */
export async function authenticate(socket: WebSocket, host: string, key: string): Promise<Welcome> {
  const question = await nextMessage(socket)
  const nonce = crypto.randomUUID()
  const said = [host, question, nonce]
  const [, invited] = /^(\d+)\./.exec(key) ?? []
  socket.send(JSON.stringify({ nonce, invited, proof: proofOf(key, 'page', ...said) }))
  const { proof, token, key: own = key } = JSON.parse(await nextMessage(socket))
  if (proof !== proofOf(key, 'core', ...said))
    throw new Error('Somebody else answers in the place of the diary')
  return { token, key: own }
}

function nextMessage(socket: WebSocket): Promise<string> {
  return new Promise((resolve) => {
    socket.addEventListener('message', ({ data }) => resolve(String(data)), { once: true })
  })
}
