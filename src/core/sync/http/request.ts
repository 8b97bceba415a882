import { createReadStream, createWriteStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { Agent, BodyInit, RequestInit, Response } from 'undici'
import { aMinute } from '#common/time/durations.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { readFirstBytes } from './read_first_bytes.ts'

/** Time in ms after which a connection without any data counts as lost. A slow transfer may take hours in total. */
const idleTimeout = 5 * aMinute

/** Time in ms in which a server must begin its response to an easy request. Its disks may have to start first. */
const easyRequestTimeout = 2 * aMinute

let dispatcher: Agent | undefined

export interface Request {
  readonly method?: string
  readonly headers?: Readonly<Record<string, string>>
  readonly body?: BodyInit
  /** Path of a file that is streamed as the body of the request. */
  readonly file?: string
  /** Whether the server has little to do before it can respond. A long list of files, for example, can take it minutes. */
  readonly isEasy?: boolean
  readonly signal: AbortSignal
}

/**
 * Error codes for connections that were closed before a response arrived. ECONNABORTED comes from Android: it closes all
 * connections of a network that the phone leaves.
 */
const closedConnectionCodes = ['UND_ERR_SOCKET', 'ECONNRESET', 'ECONNABORTED', 'EPIPE']

/**
 * Sends an HTTP request. Resolves for every response, also for an error status; throws if there is none. If the connection was
 * closed, sends the request once more over a new one: after a phone has slept, the server may have closed the old connections
 * long ago.
 */
export async function request(url: string | URL, details: Request): Promise<Response> {
  try {
    return await send(url, details)
  } catch (error) {
    const { code } = ((error as Error).cause ?? {}) as NodeJS.ErrnoException
    if (!code || !closedConnectionCodes.includes(code)) throw error
    return send(url, details)
  }
}

async function send(url: string | URL, { file, isEasy, signal, ...rest }: Request): Promise<Response> {
  // Import the HTTP client undici only when it is needed. It is a quarter of the core's code and would delay the start.
  const { Agent, fetch } = await import('undici')
  dispatcher ??= new Agent({
    connect: { timeout: 40_000 },
    headersTimeout: idleTimeout,
    bodyTimeout: idleTimeout,
  })
  const options: RequestInit = { ...rest, signal, dispatcher }
  if (isEasy) {
    options.dispatcher = dispatcher.compose((dispatch) => (details, handler) => {
      return dispatch({ ...details, headersTimeout: easyRequestTimeout }, handler)
    })
  }
  if (file === undefined) return fetch(url, options)
  const { size } = await stat(file)
  const stalled = new AbortController()
  return fetch(url, {
    ...options,
    signal: AbortSignal.any([signal, stalled.signal]),
    headers: { ...rest.headers, 'content-length': String(size) },
    body: size > 0 ? readChunks(file, stalled) : '',
    duplex: 'half',
  })
}

async function* readChunks(file: string, stalled: AbortController): AsyncIterable<Uint8Array> {
  for await (const chunk of createReadStream(file)) {
    const timer = setTimeout(
      () => stalled.abort(new DOMException('The server accepts no more data', 'TimeoutError')),
      idleTimeout,
    )
    yield chunk
    clearTimeout(timer)
  }
}

/** Maximum length in bytes of a response that is read into memory. */
const maxTextLength = 50_000_000

/** Returns the body of a response as text. Cuts off what exceeds the maximum length. */
export async function readText({ body }: Response): Promise<string> {
  return new TextDecoder().decode((await readFirstBytes(maxTextLength, body)).bytes)
}

/** Number of downloaded bytes after which the free disk space is checked again. */
const spaceCheckInterval = 10_000_000

/**
 * Writes the body of a response into a file. Throws if more than `expectedSize` bytes arrive, because the server might never
 * stop. If the server has announced no size (-1), only the free disk space is a limit.
 */
export async function saveBody(
  { body }: Response,
  file: string,
  expectedSize: number,
  onReceived?: (bytes: number) => void,
): Promise<void> {
  let length = 0
  let checkedLength = 0
  const limitLength = async function* (chunks: AsyncIterable<Uint8Array>) {
    for await (const chunk of chunks) {
      length += chunk.length
      if (expectedSize >= 0 && length > expectedSize) {
        throw new SyncError('unknown', `The response is longer than ${expectedSize} bytes`)
      }
      if (length > checkedLength) {
        await ensureFreeSpace(dirname(file), chunk.length)
        checkedLength = length + spaceCheckInterval
      }
      onReceived?.(chunk.length)
      yield chunk
    }
  }
  await pipeline(body ? Readable.fromWeb(body) : Readable.from([]), limitLength, createWriteStream(file))
}
