import { request } from 'node:http'
import { readLimited } from '#core/sync/http/read_limited.ts'

interface Question {
  /** JSON. */
  readonly body?: string
  /** How long the other device may be silent, in milliseconds. */
  readonly silence?: number
  readonly headers?: Readonly<Record<string, string>>
}

/** What devices say to each other in this way is much shorter. Anybody may be answering. */
const longest = 100_000

export interface Answer {
  readonly status: number
  readonly text: string
}

/** Asks another device for something short. It fails when the device doesn't answer. */
export function requestPeer(url: string, { body, silence = 5000, headers }: Question = {}): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const asked = request(url, {
      agent: false,
      // As an option it also counts while it connects; `setTimeout` would begin only afterwards.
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
