import { request } from 'node:http'
import { readFirstBytes } from '#core/sync/http/read_first_bytes.ts'

interface RequestOptions {
  /** JSON text for a POST request. Without it, a GET request is sent. */
  readonly body?: string
  /** Time in ms without any data after which the request fails. */
  readonly timeout?: number
  readonly headers?: Readonly<Record<string, string>>
}

/** Maximum length of a response in bytes. The app's own responses are much shorter, but any device may be responding. */
const maxLength = 100_000

interface PeerResponse {
  readonly status: number
  readonly text: string
}

/** Sends a request with a short response to another device. Throws if the device doesn't respond. */
export function requestPeer(
  url: string,
  { body, timeout = 5000, headers }: RequestOptions = {},
): Promise<PeerResponse> {
  return new Promise((resolve, reject) => {
    const outgoing = request(url, {
      agent: false,
      // The option `timeout` also covers the time for connecting. `request.setTimeout` would start only after that.
      timeout,
      method: body === undefined ? 'GET' : 'POST',
      headers: {
        ...headers,
        ...(body !== undefined && { 'content-type': 'application/json; charset=utf-8' }),
      },
    })
    outgoing.on('timeout', () => outgoing.destroy(new Error(`No response from ${url}`)))
    outgoing.on('error', reject)
    outgoing.on('response', async (response) => {
      try {
        const { bytes } = await readFirstBytes(maxLength, response)
        resolve({ status: response.statusCode ?? 0, text: bytes.toString() })
      } catch (error) {
        reject(error)
      }
    })
    outgoing.end(body)
  })
}
