import { randomUUID } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import collect from './extraction/collect.js?raw'
import { needsFrame, strategyFor } from './extraction/strategies.ts'
import { browserHeaders, decodeLikeBrowser, fetchWebPage } from './fetch_web_page.ts'

/** Request headers of a phone's browser. Sites that build their pages with scripts support at least phones. */
const headers = {
  ...browserHeaders,
  'User-Agent':
    'Mozilla/5.0 (iPhone; CPU iPhone OS 16_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/16.0 Mobile/15E148 Safari/604.1',
}
const timeout = 10_000
const settleMs = 1500
const longestMs = 5000

/**
 * Returns the content security policy for a foreign page. The page has its own origin and can't open windows or submit forms,
 * and its scripts can't use `fetch`. `treat-as-public-address` keeps it away from the local network. `scriptSources` says which
 * scripts may run.
 */
const createContentPolicy = (scriptSources: string) =>
  [
    'sandbox allow-scripts',
    "default-src 'none'",
    `script-src ${scriptSources}`,
    "style-src 'unsafe-inline' https: http:",
    'img-src https: http: data:',
    "frame-ancestors 'self'",
    "form-action 'none'",
    'treat-as-public-address',
  ].join('; ')

interface StoredPage {
  readonly page: string
  readonly policy: string
}

/** Foreign web pages that our own page reads in a hidden frame. Each has a random address that works only once. */
export class SandboxedPageServer {
  readonly #pages = new Map<string, StoredPage>()

  /**
   * Downloads a web page and returns an address under which a frame can load it once. Returns null if the link leads to no web
   * page.
   */
  async open(link: string): Promise<string | null> {
    const answer = await fetchWebPage(link, { headers, timeout }).catch(() => undefined)
    if (!answer || answer.status >= 400 || !/html|^$/i.test(answer.contentType)) return null
    const id = randomUUID()
    // Only sites that are known to need their scripts may run them. On some phones, a script that never ends would block our
    // page too.
    const scriptSources = needsFrame(link) ? "'unsafe-inline' 'unsafe-eval' https: http:" : `'nonce-${id}'`
    const page = addCollector(link, id, decodeLikeBrowser(answer))
    this.#pages.set(id, { page, policy: createContentPolicy(scriptSources) })
    setTimeout(() => this.#pages.delete(id), timeout).unref()
    return `/foreign/${id}`
  }

  send(path: string, response: ServerResponse): boolean {
    const id = path.replace('/foreign/', '')
    const stored = this.#pages.get(id)
    this.#pages.delete(id)
    if (!stored) return false
    response.setHeader('Content-Security-Policy', stored.policy)
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' })
    response.end(stored.page)
    return true
  }
}

function addCollector(link: string, nonce: string, page: string): string {
  const config = JSON.stringify({ ...strategyFor(link), settleMs, longestMs }).replaceAll('<', '\\u003c')
  const base = link.replaceAll('&', '&amp;').replaceAll('"', '&quot;')
  return `<!doctype html><base href="${base}"><script nonce="${nonce}">(() => {\nconst config = ${config}\n${collect}})()</script>${page}`
}
