import type { Response } from 'undici'
import { S } from '#common/texts/s.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpAuthentication } from '#core/sync/http/http_authentication.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { type Request, readText, request, saveBody } from '#core/sync/http/request.ts'
import { type DavEntry, maxEntries, propfindBody, readListing } from './read_listing.ts'

export interface DavAccount {
  readonly url: string
  readonly user: string
  readonly password: string
}

/** WebDAV client. Paths are relative to the account's URL and not encoded, for example VomoDiary/Data/Image. */
export class DavClient {
  readonly #authentication: HttpAuthentication
  #base: URL

  constructor({ url, user, password }: DavAccount) {
    this.#base = new URL(url.trim())
    this.#authentication = new HttpAuthentication(user, password)
  }

  /**
   * Checks whether the WebDAV server responds. If it redirects within the same host, for example to https, the new URL is used
   * from now on.
   */
  async ping(signal: AbortSignal): Promise<void> {
    const response = await request(this.#base, { method: 'OPTIONS', signal })
    await response.body?.cancel()
    const found = new URL(response.url)
    if (found.hostname === this.#base.hostname) {
      // Without https, anybody between this device and the server could read the password and the diary.
      if (this.#base.protocol === 'https:' && found.protocol !== 'https:') {
        throw SyncError.invalidConfig('The server redirects from https to http', {
          userMessage: S.webDavLeadsToHttp,
        })
      }
      this.#base = found
    }
    await this.#send('OPTIONS', '', { signal })
  }

  /** Creates a folder and its parent folders on the server, unless they exist. */
  async makeFolder(path: string, signal: AbortSignal): Promise<void> {
    const names = path.split('/')
    for (const [index] of names.entries()) {
      const folder = `${names.slice(0, index + 1).join('/')}/`
      await this.#send('MKCOL', folder, { signal }, [405])
    }
  }

  /** Returns the files and subfolders of a folder on the server, and the folder itself. */
  async list(path: string, details: Request): Promise<DavEntry[]> {
    const entries: DavEntry[] = []
    const pages = new Set<string>()
    for (let url: string | URL = `${path}/`; ; ) {
      const { response, found } = await this.#propfind(url, '1', details)
      for (const entry of found) entries.push(entry)
      const next = /<([^>]+)>\s*;\s*rel="?next"?/.exec(response.headers.get('link') ?? '')?.[1]
      if (next === undefined) return entries
      // Behind a proxy, a server may return a URL with http although it is reached by https.
      url = new URL(next, response.url)
      url.protocol = this.#base.protocol
      if (pages.has(url.href) || entries.length > maxEntries) throw new Error('The listing is too long')
      pages.add(url.href)
    }
  }

  /** Returns the size of a file on the server in bytes, or -1 if the server doesn't tell it. */
  async sizeOf(path: string, signal: AbortSignal): Promise<number> {
    const { found } = await this.#propfind(path, '0', { signal })
    return found[0]?.size ?? -1
  }

  async upload(file: string, path: string, signal: AbortSignal): Promise<void> {
    const headers = { 'content-type': 'application/octet-stream' }
    await this.#send('PUT', path, { headers, file, signal })
  }

  async download(path: string, size: number, file: string, signal: AbortSignal): Promise<void> {
    // Ask the server not to compress a download. Compression makes photos hardly smaller, and the size of the response couldn't
    // be checked.
    const headers = { 'accept-encoding': 'identity' }
    await saveBody(await this.#send('GET', path, { headers, signal }), file, size)
  }

  /** Renames a file on the server. Replaces an existing file with the new name. */
  async move(path: string, target: string, signal: AbortSignal): Promise<void> {
    const headers = { destination: this.#urlOf(target).href, overwrite: 'T' }
    await this.#send('MOVE', path, { headers, signal })
  }

  /** Deletes a file on the server. Succeeds if it doesn't exist. */
  async remove(path: string, signal: AbortSignal): Promise<void> {
    await this.#send('DELETE', path, { signal }, [404])
  }

  /**
   * Sends a PROPFIND request, which lists files. Throws if the response isn't WebDAV: other web servers, such as the sign-in
   * page of a public Wi-Fi, respond to everything.
   */
  async #propfind(path: string | URL, depth: '0' | '1', details: Request) {
    const headers = { depth, 'content-type': 'application/xml; charset=utf-8' }
    const response = await this.#send('PROPFIND', path, { ...details, headers, body: propfindBody })
    const found = response.body ? await readListing(response.body) : []
    // The first page of a listing has at least the folder or file itself. Only later pages can be empty.
    const isEmpty = typeof path === 'string' && found.length === 0
    if (response.status !== 207 || isEmpty) throw new Error('This is not a WebDAV server')
    return { response, found }
  }

  #urlOf(path: string): URL {
    const url = new URL(this.#base)
    url.pathname = `${url.pathname.replace(/\/$/, '')}/${path.split('/').map(encodeURIComponent).join('/')}`
    return url
  }

  /**
   * Sends a request to the server, with authentication if the server asks for it. Throws for an error status unless it is in
   * `accepted`.
   */
  async #send(
    method: string,
    path: string | URL,
    details: Request,
    accepted: readonly number[] = [],
  ): Promise<Response> {
    const url = typeof path === 'string' ? this.#urlOf(path) : path
    if (url.origin !== this.#base.origin) throw new Error('The server redirects to another one')
    const send = () => {
      const headers = { ...details.headers, ...this.#authentication.headers(method, url) }
      return request(url, { ...details, method, headers })
    }
    let response = await send()
    if (
      response.status === 401 &&
      this.#authentication.readChallenge(response.headers.get('www-authenticate'))
    ) {
      await response.body?.cancel()
      response = await send()
    }
    if (response.ok || accepted.includes(response.status)) return response
    throw new HttpError(method, response.status, await readText(response).catch(() => ''))
  }
}
