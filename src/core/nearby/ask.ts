import { request } from 'node:http'
import { readLimited } from '#core/sync/http/read_limited.ts'

interface Question {
  /** JSON text. Without it, a GET request is sent. */
  readonly body?: string
  /** Time in ms without any data after which the request fails. */
  readonly silence?: number
  readonly headers?: Readonly<Record<string, string>>
}

/** Maximum length of a response in bytes. The app's own responses are much shorter, but any device may be responding. */
const longest = 100_000

export interface Answer {
  readonly status: number
  readonly text: string
}

/** Sends a request with a short response to another device. Throws if the device doesn't respond. */
export function requestPeer(url: string, { body, silence = 5000, headers }: Question = {}): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const asked = request(url, {
      agent: false,
      // This option also covers the time for connecting. `request.setTimeout` would start only after that.
      timeout: silence,
      method: body === undefined ? 'GET' : 'POST',
      headers: {
        ...headers,
        ...(body !== undefined && { 'content-type': 'application/json; charset=utf-8' }),
      },
    })
    asked.on('timeout', () => asked.destroy(new Error(`No answer from ${url}`)))
    asked.on('error', reject)
    asked.on('response', async (response) => {
      try {
        const { bytes } = await readLimited(longest, response)
        resolve({ status: response.statusCode ?? 0, text: bytes.toString() })
      } catch (error) {
        reject(error)
      }
    })
    asked.end(body)
  })
}
