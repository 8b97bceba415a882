import type { Response } from 'undici'
import { S } from '#common/texts/s.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { Login } from '#core/sync/http/login.ts'
import { type Request, request, saveBody, textOf } from '#core/sync/http/request.ts'
import { type DavEntry, maxEntries, propfindBody, readListing } from './read_listing.ts'

export interface DavAccount {
  readonly url: string
  readonly user: string
  readonly password: string
}

/** Speaks WebDAV. Paths are the names below the account's address, as people read them: VomoDiary/Data/Image. */
export class DavClient {
  readonly #login: Login
  #base: URL

  constructor({ url, user, password }: DavAccount) {
    this.#base = new URL(url.trim())
    this.#login = new Login(user, password)
  }

  /** Whether anybody is there; follows a server that has moved on the same host, for example behind https. */
  async ping(signal: AbortSignal): Promise<void> {
    const response = await request(this.#base, { method: 'OPTIONS', signal })
    await response.body?.cancel()
    const found = new URL(response.url)
    if (found.hostname === this.#base.hostname) {
      // Everybody on the way would read the password and the diary.
      if (this.#base.protocol === 'https:' && found.protocol !== 'https:') {
        throw SyncError.invalidConfig('The server leads from https to http', { words: S.webDavLeadsToHttp })
      }
      this.#base = found
    }
    await this.#ask('OPTIONS', '', { signal })
  }

  /** Makes a folder with all folders above it. What is there stays. */
  async makeFolder(path: string, signal: AbortSignal): Promise<void> {
    const names = path.split('/')
    for (const [index] of names.entries()) {
      const folder = `${names.slice(0, index + 1).join('/')}/`
      await this.#ask('MKCOL', folder, { signal }, [405])
    }
  }

  /** The entries of a folder, without the folder itself. */
  async list(path: string, signal: AbortSignal): Promise<DavEntry[]> {
    const entries: DavEntry[] = []
    const pages = new Set<string>()
    for (let place: string | URL = `${path}/`; ; ) {
      const { response, found } = await this.#look(place, '1', signal)
      for (const entry of found) entries.push(entry)
      const next = /<([^>]+)>\s*;\s*rel="?next"?/.exec(response.headers.get('link') ?? '')?.[1]
      if (next === undefined) return entries
      // Behind a proxy a server may take https for http.
      place = new URL(next, response.url)
      place.protocol = this.#base.protocol
      if (pages.has(place.href) || entries.length > maxEntries) throw new Error('The listing has no end')
      pages.add(place.href)
    }
  }

  /** A file's length; -1 when the server doesn't tell. */
  async sizeOf(path: string, signal: AbortSignal): Promise<number> {
    const { found } = await this.#look(path, '0', signal)
    return found[0]?.size ?? -1
  }

  async upload(file: string, path: string, signal: AbortSignal): Promise<void> {
    const headers = { 'content-type': 'application/octet-stream' }
    await this.#ask('PUT', path, { headers, file, signal })
  }

  async download(path: string, size: number, file: string, signal: AbortSignal): Promise<void> {
    // Squeezed on the way, a photo gains nothing, and its length says nothing.
    const headers = { 'accept-encoding': 'identity' }
    await saveBody(await this.#ask('GET', path, { headers, signal }), file, size)
  }

  /** In the place of whatever has the new name. */
  async move(path: string, target: string, signal: AbortSignal): Promise<void> {
    const headers = { destination: this.#urlOf(target).href, overwrite: 'T' }
    await this.#ask('MOVE', path, { headers, signal })
  }

  /** A file that is gone already is as good. */
  async remove(path: string, signal: AbortSignal): Promise<void> {
    await this.#ask('DELETE', path, { signal }, [404])
  }

  /**
   * The sign-in page of a café's network answers everything, and so do other web servers. Only those for files know how
   * to answer this.
   */
  async #look(path: string | URL, depth: '0' | '1', signal: AbortSignal) {
    const headers = { depth, 'content-type': 'application/xml; charset=utf-8' }
    const response = await this.#ask('PROPFIND', path, { headers, body: propfindBody, signal })
    const found = response.body ? await readListing(response.body) : []
    // Only a further page of a listing can be empty.
    const isEmpty = typeof path === 'string' && found.length === 0
    if (response.status !== 207 || isEmpty) throw new Error('This is no WebDAV server')
    return { response, found }
  }

  #urlOf(path: string): URL {
    const url = new URL(this.#base)
    url.pathname = `${url.pathname.replace(/\/$/, '')}/${path.split('/').map(encodeURIComponent).join('/')}`
    return url
  }

  /** The refusals that are as good as a success are up to the caller. */
  async #ask(
    method: string,
    path: string | URL,
    details: Request,
    accepted: readonly number[] = [],
  ): Promise<Response> {
    const url = typeof path === 'string' ? this.#urlOf(path) : path
    if (url.origin !== this.#base.origin) throw new Error('The server leads to another one')
    const send = () => {
      const headers = { ...details.headers, ...this.#login.headers(method, url) }
      return request(url, { ...details, method, headers })
    }
    let response = await send()
    if (response.status === 401 && this.#login.learn(response.headers.get('www-authenticate'))) {
      await response.body?.cancel()
      response = await send()
    }
    if (response.ok || accepted.includes(response.status)) return response
    throw new HttpError(method, response.status, await textOf(response).catch(() => ''))
  }
}
