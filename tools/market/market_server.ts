import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Accounts, cipher } from './accounts.ts'
import { type Ware, wares } from './wares.ts'

/** How the server responds: correctly, late, with an error, with a page that isn't JSON, or with 401 for every request. */
export const moods = ['well', 'slow', 'failing', 'nonsense', 'refusing'] as const
export type Mood = (typeof moods)[number]

interface Heard {
  readonly method: string
  readonly path: string
  readonly headers: IncomingMessage['headers']
  readonly body: unknown
}

type Answer = readonly [status: number, body: unknown]

const pageSize = 50
const well = (data: unknown = null): Answer => [200, { code: 200, msg: 'ok', data }]

/** A test server for the market. It keeps themes, templates and accounts until it ends. */
export class MarketServer {
  mood: Mood = 'well'
  readonly heard: Heard[] = []
  readonly #shelves: Record<'themes' | 'templates', readonly Ware[]> = wares()
  readonly #accounts = new Accounts()
  readonly #server: Server

  private constructor() {
    this.#server = createServer(async (question, reply) => {
      const body = Buffer.concat(await question.toArray()).toString()
      const { method = '', url = '', headers } = question
      const isPacked = url.startsWith('/authorizer/')
      this.heard.push({ method, path: url, headers, body: isPacked ? body : body && JSON.parse(body) })
      if (this.mood === 'slow') await new Promise((resolve) => setTimeout(resolve, 3000))
      const address = new URL(url, 'http://market')
      if (isPacked && ['well', 'slow'].includes(this.mood)) {
        const { pathname, searchParams } = address
        reply.end(this.#accounts.answer(`${method} ${pathname}`, searchParams, headers, body))
        return
      }
      const [status, answer] = this.#answer(method, address, this.heard.at(-1) as Heard)
      reply.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
      reply.end(this.mood === 'nonsense' ? '<html>Welcome to this hotel' : JSON.stringify(answer))
    })
  }

  static async start(port = 0): Promise<MarketServer> {
    const market = new MarketServer()
    await new Promise<void>((resolve) => market.#server.listen(port, '127.0.0.1', resolve))
    return market
  }

  get address(): string {
    return `http://127.0.0.1:${(this.#server.address() as AddressInfo).port}`
  }

  /** Environment variables with which a diary uses this server. */
  get env(): Readonly<Record<string, string>> {
    return {
      DIARY_MARKET_SERVER: this.address,
      DIARY_ACCOUNT_SERVER: this.address,
      DIARY_ACCOUNT_CIPHER_KEY: cipher.key,
      DIARY_ACCOUNT_CIPHER_IV: cipher.iv,
    }
  }

  async stop(): Promise<void> {
    this.#server.closeAllConnections()
    await new Promise((resolve) => this.#server.close(resolve))
  }

  #answer(method: string, { pathname, searchParams }: URL, { headers, body }: Heard): Answer {
    if (this.mood === 'failing') return [500, { code: 500, msg: 'The market burns' }]
    if (this.mood === 'refusing') return [401, {}]
    const number = (name: string) => Number(searchParams.get(name))
    const deed = `${method} ${pathname}`
    if (deed === 'GET /version/info') return well({ verCode: 2, ver: '1.1.0', desc: 'Letters that dance' })
    if (deed === 'GET /themes') return well(pageOf(this.#listThemes(number('themeType')), number('page')))
    if (deed === 'GET /templates') {
      const templates = this.#shelves.templates.filter(({ status }) => status === number('status'))
      return well(pageOf(templates, number('page'), number('size')))
    }
    if (!headers.authorization) return [401, {}]
    if (deed === 'POST /add_theme') return this.#take('themes', body as Ware)
    if (deed === 'POST /templates') return this.#take('templates', body as Ware)
    if (deed === 'POST /review_theme') return this.#review('themes', body)
    if (deed === 'POST /review_template') return this.#review('templates', body)
    return [404, { code: 404, msg: 'Nobody sells that here' }]
  }

  #listThemes(type: number): readonly Ware[] {
    const approved = this.#shelves.themes.filter(({ status }) => status === 1)
    if (type === 3) return this.#shelves.themes.filter(({ status }) => status === 0)
    return type === 2 ? approved.toReversed() : approved
  }

  #take(shelf: 'themes' | 'templates', ware: Ware): Answer {
    const created_at = new Date().toISOString()
    this.#shelves[shelf] = [...this.#shelves[shelf], { ...ware, created_at, status: 0 }]
    return well()
  }

  #review(shelf: 'themes' | 'templates', body: unknown): Answer {
    const { uid, pass } = body as { readonly uid: string; readonly pass: boolean }
    this.#shelves[shelf] = this.#shelves[shelf].flatMap((ware) => {
      if (ware.uid !== uid) return ware
      return pass ? { ...ware, status: 1 } : []
    })
    return well()
  }
}

const pageOf = (wares: readonly Ware[], page: number, size = pageSize) =>
  wares.slice((page - 1) * size, page * size)
