import { createServer, type RequestListener, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { brotliCompressSync, gzipSync } from 'node:zlib'

const html = { 'Content-Type': 'text/html; charset=utf-8' }

const recipe = `<!doctype html><html><head>
<title>Pears | Aldersea</title>
<meta property="og:title" content="Pears baked with ginger"><meta name="description" content="Halve, fill, and forget them for forty minutes.">
<link rel="icon" href="/pear.png"></head><body><h1>Pears</h1></body></html>`

/**
 * The kinds of pages that occur on the web: plain, compressed, redirected, in another encoding, endless, silent and missing.
 */
const pages: Readonly<Record<string, RequestListener>> = {
  '/pears': (_, answer) => answer.writeHead(200, html).end(recipe),
  '/gzip': (_, answer) =>
    answer.writeHead(200, { ...html, 'Content-Encoding': 'gzip' }).end(gzipSync(recipe)),
  '/br': (_, answer) =>
    answer.writeHead(200, { ...html, 'Content-Encoding': 'br' }).end(brotliCompressSync(recipe)),
  '/moved': (_, answer) => answer.writeHead(302, { Location: '/pears' }).end(),
  '/circle': (_, answer) => answer.writeHead(302, { Location: '/circle' }).end(),
  // A title in the Chinese encoding GBK: "梨".
  '/gbk': (_, answer) =>
    answer
      .writeHead(200, { 'Content-Type': 'text/html; charset=gbk' })
      .end(Buffer.concat([Buffer.from('<title>'), Buffer.from([0xc0, 0xe6]), Buffer.from('</title>')])),
  '/endless': (request, answer) => {
    answer.writeHead(200, html).write(recipe)
    const flood = setInterval(() => answer.write('<p>and so on</p>'.repeat(20_000)), 1)
    request.on('close', () => clearInterval(flood))
  },
  '/silent': () => {},
  '/gone': (_, answer) => answer.writeHead(404, html).end(recipe),
  '/pear.png': (_, answer) =>
    answer
      .writeHead(200, { 'Content-Type': 'image/svg+xml' })
      .end(
        '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle cx="4" cy="5" r="4" fill="#7a4"/></svg>',
      ),
}

/** A small web server on this computer, which simulates websites. */
export class FakeWebsites {
  readonly #server: Server

  private constructor(server: Server) {
    this.#server = server
  }

  static async start(more: typeof pages = {}): Promise<FakeWebsites> {
    const all = { ...pages, ...more }
    const server = createServer((request, answer) => {
      const page = all[(request.url ?? '').split('?')[0] ?? '']
      if (page) page(request, answer)
      else answer.writeHead(404).end()
    })
    await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready))
    return new FakeWebsites(server)
  }

  address(path: string, host = '127.0.0.1'): string {
    return `http://${host}:${(this.#server.address() as AddressInfo).port}${path}`
  }

  close(): void {
    this.#server.close()
    this.#server.closeAllConnections()
  }
}
