import { createReadStream, createWriteStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { Agent, BodyInit, RequestInit, Response } from 'undici'
import { aMinute } from '#common/time/durations.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { readLimited } from './read_limited.ts'

/** A server that neither says nor takes anything for so long is gone. A slow one may take hours. */
const silence = 5 * aMinute

let dispatcher: Agent | undefined

export interface Request {
  readonly method?: string
  readonly headers?: Readonly<Record<string, string>>
  readonly body?: BodyInit
  /** Is sent as the body, piece by piece. */
  readonly file?: string
  readonly signal: AbortSignal
}

/** How it is called when a connection ends without an answer. */
const brokenOff = ['UND_ERR_SOCKET', 'ECONNRESET', 'EPIPE']

/**
 * Whatever the server answers, it is an answer; an error tells that there was none. A phone that was put aside during a
 * run goes on with connections that the server has closed long ago, so it asks once more by a new one.
 */
export async function request(url: string | URL, details: Request): Promise<Response> {
  try {
    return await send(url, details)
  } catch (error) {
    const { code } = ((error as Error).cause ?? {}) as NodeJS.ErrnoException
    if (!code || !brokenOff.includes(code)) throw error
    return send(url, details)
  }
}

async function send(url: string | URL, { file, signal, ...rest }: Request): Promise<Response> {
  // A quarter of the core's program: a start that had to read it would show the first entry later.
  const { Agent, fetch } = await import('undici')
  dispatcher ??= new Agent({
    connect: { timeout: 40_000 },
    headersTimeout: silence,
    bodyTimeout: silence,
  })
  const options: RequestInit = { ...rest, signal, dispatcher }
  if (file === undefined) return fetch(url, options)
  const { size } = await stat(file)
  const stuck = new AbortController()
  return fetch(url, {
    ...options,
    signal: AbortSignal.any([signal, stuck.signal]),
    headers: { ...rest.headers, 'content-length': String(size) },
    body: size > 0 ? piecesOf(file, stuck) : '',
    duplex: 'half',
  })
}

async function* piecesOf(file: string, stuck: AbortController): AsyncIterable<Uint8Array> {
  for await (const piece of createReadStream(file)) {
    const patience = setTimeout(
      () => stuck.abort(new DOMException('Nothing is taken', 'TimeoutError')),
      silence,
    )
    yield piece
    clearTimeout(patience)
  }
}

/** More than any answer has that is read as a whole. */
const longestText = 50_000_000

/** What the server says, cut off where nobody would read on. */
export async function textOf({ body }: Response): Promise<string> {
  return new TextDecoder().decode((await readLimited(longestText, body)).bytes)
}

/** So many bytes come between two looks at the room on the disk. */
const stretch = 10_000_000

/**
 * Writes what the server sends over what stands in a file. More than was announced would go on until the disk is full, and
 * some servers announce nothing.
 */
export async function saveBody(
  { body }: Response,
  file: string,
  announced: number,
  received?: (bytes: number) => void,
): Promise<void> {
  let length = 0
  let hasRoomFor = 0
  const counted = async function* (pieces: AsyncIterable<Uint8Array>) {
    for await (const piece of pieces) {
      length += piece.length
      if (announced >= 0 && length > announced) {
        throw new SyncError('unknown', `More comes than the ${announced} bytes`)
      }
      if (length > hasRoomFor) {
        await ensureFreeSpace(dirname(file), piece.length)
        hasRoomFor = length + stretch
      }
      received?.(piece.length)
      yield piece
    }
  }
  await pipeline(body ? Readable.fromWeb(body) : Readable.from([]), counted, createWriteStream(file))
}
