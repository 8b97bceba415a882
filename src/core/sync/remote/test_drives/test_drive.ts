import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { onTestFinished } from 'vitest'

interface StoredFile {
  readonly id: number
  /** Where the file lies in the simulated drive: the id of its folder (Aliyun Drive), or its whole path (Baidu Netdisk). */
  readonly place: string
  readonly name: string
  readonly content: Buffer | null
}

/** Common part of the simulated cloud drives: files, tokens that expire, and error responses. */
export abstract class TestDrive {
  files: StoredFile[] = []
  /** Access tokens of all devices that the simulated drive accepts. */
  readonly access = new Set<string | null>()
  readonly refresh = new Set<string | null>()
  /** Error responses of the simulated drive for the next requests to these paths. Each is used once. */
  readonly refusals: { readonly path: string; readonly status: number; readonly body: object }[] = []
  readonly asked: string[] = []
  host = ''
  #count = 0

  async start(): Promise<this> {
    const server = createServer((request, response) => {
      this.#answer(request, response).catch(() => response.destroy())
    })
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    onTestFinished(() => void server.close())
    this.host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
    return this
  }

  nextId = () => ++this.#count

  /**
   * Creates an access token and a refresh token. `old` is the previous refresh token, which works only once, or null after an
   * authorization.
   */
  createTokens(old: string | null): readonly [access: string, refresh: string] | undefined {
    if (old !== null && !this.refresh.delete(old)) return undefined
    const next = this.nextId()
    this.access.add(`access ${next}`)
    this.refresh.add(`refresh ${next}`)
    return [`access ${next}`, `refresh ${next}`]
  }

  add(file: Omit<StoredFile, 'id'>): StoredFile {
    const stored = { ...file, id: this.nextId() }
    this.files.push(stored)
    return stored
  }

  /** Returns the simulated drive's response to a request: the body as JSON or bytes, or an error with its status. */
  abstract reply(
    url: URL,
    body: Buffer,
    request: IncomingMessage,
  ): object | Buffer | readonly [number, object]

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '', this.host)
    this.asked.push(url.pathname)
    const pieces: Buffer[] = []
    for await (const piece of request) pieces.push(piece)
    const refused = this.refusals.findIndex(({ path }) => path === url.pathname)
    const [refusal] = refused < 0 ? [] : this.refusals.splice(refused, 1)
    const reply = refusal ? [refusal.status, refusal.body] : this.reply(url, Buffer.concat(pieces), request)
    const [status, said] = Array.isArray(reply) ? reply : [200, reply]
    response.writeHead(status, { 'x-retry-after': '1', ...(status === 302 && said) })
    response.end(Buffer.isBuffer(said) ? said : JSON.stringify(said))
  }
}
