import { proofOf } from '#common/calls/proof.ts'

const place = 'diary_key'

let keys: (string | null)[] | undefined

/** The start address brings the key; from then on it lies in this browser's storage for the diary's own port. */
export function diaryKey(): string {
  keys ??= [new URLSearchParams(location.search).get('key'), localStorage.getItem(place)].filter(Boolean)
  return keys[0] ?? ''
}

/** Any link can bring a wrong key. Answers whether there is another one to try. */
export function dropDiaryKey(): boolean {
  keys = keys?.slice(1)
  return diaryKey() !== ''
}

export function keepDiaryKey(): void {
  localStorage.setItem(place, diaryKey())
}

/**
 * The first words on every line: each end shows the other that it knows the key. Answers the token that the addresses
 * of media carry until this core ends.
 */
export async function proveKey(socket: WebSocket, host: string, key: string): Promise<string> {
  const question = await nextMessage(socket)
  const nonce = crypto.randomUUID()
  const said = [host, question, nonce]
  socket.send(JSON.stringify({ nonce, proof: proofOf(key, 'page', ...said) }))
  const { proof, token } = JSON.parse(await nextMessage(socket))
  if (proof !== proofOf(key, 'core', ...said))
    throw new Error('Somebody else answers in the place of the diary')
  return token
}

function nextMessage(socket: WebSocket): Promise<string> {
  return new Promise((resolve) => {
    socket.addEventListener('message', ({ data }) => resolve(String(data)), { once: true })
  })
}
