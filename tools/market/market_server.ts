/*
 * Runs a local HTTP server that stands in for both the market and its account service. Every
 * request is recorded first; then paths under `/authorizer/` go to `MarketAccounts` and the rest
 * to `#answer`, which reads and replaces the lists in `#items`. `behaviour` can be changed while
 * the server runs and decides whether a request gets its proper answer. New items wait with status
 * 0 until a review approves or removes them.
 */
import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { accountCipher, MarketAccounts } from './market_accounts.ts'
import { initialMarketItems, type MarketItem } from './market_items.ts'

/** How the test server responds: correctly, late, with an error, with a page that isn't JSON, or with 401 for every request. */
export const serverBehaviours = ['well', 'slow', 'failing', 'nonsense', 'refusing'] as const
export type ServerBehaviour = (typeof serverBehaviours)[number]

interface ReceivedRequest {
  readonly method: string
  readonly path: string
  readonly headers: IncomingMessage['headers']
  readonly body: unknown
}

type Answer = readonly [status: number, body: unknown]

const pageSize = 50
const ok = (data: unknown = null): Answer => [200, { code: 200, msg: 'ok', data }]

/** A test server for the market. It keeps themes, templates and accounts until it ends. */
export class MarketServer {
  behaviour: ServerBehaviour = 'well'
  readonly requests: ReceivedRequest[] = []
  /**
   * The record stays, but its lists are replaced on each change, never altered in place.
   */
  readonly #items: Record<'themes' | 'templates', readonly MarketItem[]> = initialMarketItems()
  readonly #accounts = new MarketAccounts()
  readonly #server: Server

  private constructor() {
    this.#server = createServer(async (request, response) => {
      // The chunks are joined before decoding, so that a character split between two of them stays
      // whole.
      const body = Buffer.concat(await request.toArray()).toString()
      const { method = '', url = '', headers } = request
      const isEncrypted = url.startsWith('/authorizer/')
      // Encrypted bodies are kept as text because they are not JSON; an empty body stays an empty
      // string, which `JSON.parse` would reject.
      this.requests.push({ method, path: url, headers, body: isEncrypted ? body : body && JSON.parse(body) })
      if (this.behaviour === 'slow') await new Promise((resolve) => setTimeout(resolve, 3000))
      const address = new URL(url, 'http://market')
      // With the other behaviours, account requests fall through to `#answer` as well, so they
      // fail in the same way as market requests.
      if (isEncrypted && ['well', 'slow'].includes(this.behaviour)) {
        const { pathname, searchParams } = address
        response.end(this.#accounts.answer(`${method} ${pathname}`, searchParams, headers, body))
        return
      }
      const [status, answer] = this.#answer(method, address, this.requests.at(-1) as ReceivedRequest)
      response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
      // The route has already run by now, so an added item is stored even though the reply is
      // unreadable. Status and content type still promise JSON.
      response.end(this.behaviour === 'nonsense' ? '<html>Welcome to this hotel' : JSON.stringify(answer))
    })
  }

  /**
   * Port 0 lets the system choose a free one, so several servers can run at once; `address` then
   * tells which it is. It resolves once the server is listening, and `address` works only from
   * then on.
   */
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
      DIARY_ACCOUNT_CIPHER_KEY: accountCipher.key,
      DIARY_ACCOUNT_CIPHER_IV: accountCipher.iv,
    }
  }

  async stop(): Promise<void> {
    // `close` waits for open connections to end, and a client may keep one alive, so they are cut
    // first.
    this.#server.closeAllConnections()
    await new Promise((resolve) => this.#server.close(resolve))
  }

  #answer(method: string, { pathname, searchParams }: URL, { headers, body }: ReceivedRequest): Answer {
    if (this.behaviour === 'failing') return [500, { code: 500, msg: 'The market burns' }]
    if (this.behaviour === 'refusing') return [401, {}]
    // A missing parameter counts as 0, since `Number(null)` is 0.
    const number = (name: string) => Number(searchParams.get(name))
    const route = `${method} ${pathname}`
    if (route === 'GET /version/info') return ok({ verCode: 2, ver: '1.1.0', desc: 'Letters that dance' })
    if (route === 'GET /themes') return ok(pageOf(this.#listThemes(number('themeType')), number('page')))
    if (route === 'GET /templates') {
      const templates = this.#items.templates.filter(({ status }) => status === number('status'))
      return ok(pageOf(templates, number('page'), number('size')))
    }
    // Lists and version are open to everyone; from here on, a request without this header gets
    // 401, even for an unknown route.
    if (!headers.authorization) return [401, {}]
    if (route === 'POST /add_theme') return this.#addItem('themes', body as MarketItem)
    if (route === 'POST /templates') return this.#addItem('templates', body as MarketItem)
    if (route === 'POST /review_theme') return this.#review('themes', body)
    if (route === 'POST /review_template') return this.#review('templates', body)
    return [404, { code: 404, msg: 'Nobody sells that here' }]
  }

  /**
   * Type 3 gives the themes that wait for review, 2 the approved ones with the latest additions
   * first, and other numbers the approved ones in stored order.
   */
  #listThemes(type: number): readonly MarketItem[] {
    const approved = this.#items.themes.filter(({ status }) => status === 1)
    if (type === 3) return this.#items.themes.filter(({ status }) => status === 0)
    return type === 2 ? approved.toReversed() : approved
  }

  #addItem(kind: 'themes' | 'templates', item: MarketItem): Answer {
    const created_at = new Date().toISOString()
    // The date and status come after the spread, so they replace whatever the sender put there.
    this.#items[kind] = [...this.#items[kind], { ...item, created_at, status: 0 }]
    return ok()
  }

  #review(kind: 'themes' | 'templates', body: unknown): Answer {
    const { uid, pass } = body as { readonly uid: string; readonly pass: boolean }
    // Returning an empty list removes a rejected item, while an approved one keeps its place. An
    // unknown `uid` changes nothing and still gets an ok.
    this.#items[kind] = this.#items[kind].flatMap((item) => {
      if (item.uid !== uid) return item
      return pass ? { ...item, status: 1 } : []
    })
    return ok()
  }
}

/**
 * Pages count from 1: page 2 with size 50 covers indexes 50 to 99. Beyond the end, the page is
 * empty.
 */
const pageOf = (items: readonly MarketItem[], page: number, size = pageSize) =>
  items.slice((page - 1) * size, page * size)
