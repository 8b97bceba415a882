import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { basename, dirname } from 'node:path'
import send from 'send'
import { WebSocketServer } from 'ws'
import { launcherIconPath } from '#common/device/launcher_icons.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import type { PhotoLibraryReader } from '#core/device_photos/photo_library_reader.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { SandboxedPageServer } from '#core/links/sandboxed_page_server.ts'
import type { DiaryLock } from '#core/lock/diary_lock.ts'
import { type DisplayFileResolver, NotShowable } from '#core/pictures/display_file_resolver.ts'
import type { Thumbnails } from '#core/pictures/thumbnails.ts'
import type { Recordings } from '#core/recordings/recordings.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { type DriveAuthorization, isDriveRedirect } from '#core/sync/authorization/drive_authorization.ts'
import type { HomeWidgets } from '#core/widgets/home_widgets.ts'
import { AccessControl } from './access_control.ts'
import type { PageConnection } from './page_connection.ts'
import type { SharedContentInbox } from './shared_content_inbox.ts'
import type { Uploads } from './uploads.ts'
import { webManifest } from './web_manifest.ts'

interface Parts {
  /** Secret from which the access key for this server's port is derived. */
  readonly secret: string
  readonly pageFolder: string
  readonly connection: PageConnection
  readonly lock: DiaryLock
  readonly uploads: Uploads
  readonly recordings: Recordings
  readonly sandboxedPages: SandboxedPageServer
  readonly files: StoredPathResolver
  readonly folders: DataFolders
  readonly displayFiles: DisplayFileResolver
  readonly thumbnails: Thumbnails
  readonly photos: PhotoLibraryReader
  readonly driveAuthorization: DriveAuthorization
  readonly shares: SharedContentInbox
  readonly settings: KeyValueStore
  readonly widgets: HomeWidgets
}

/**
 * Content Security Policy of the page. The page connects only to this server and runs only its own scripts: media files have the
 * same origin and must never run as code. Pictures from the web come through this server too, because an SVG could block the
 * page. Videos and sounds are loaded from their websites.
 */
const contentPolicy = (host: string) =>
  [
    "default-src 'self'",
    `script-src http://${host}/assets/`,
    "img-src 'self' data: blob:",
    "media-src 'self' data: blob: https: http:",
    "font-src 'self' data:",
    "style-src 'self' 'unsafe-inline'",
    "connect-src 'self' data: blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    "frame-ancestors 'none'",
  ].join('; ')

/** URL paths at which the server sends the built page: the diary, and the widgets of the home screen. */
const pages = ['/', '/widgets']

/** Serves the page to every browser on this computer, but media, uploads and the WebSocket only to the diary's owner. */
export class HttpServer {
  readonly #parts: Parts
  /** One HTTP server for each IP address of `localhost`. Browsers try IPv6 first. */
  readonly #servers: Readonly<Record<'127.0.0.1' | '::1', Server>>
  #accessControl: AccessControl | undefined

  constructor(parts: Parts) {
    this.#parts = parts
    this.#servers = { '127.0.0.1': this.#createServer(), '::1': this.#createServer() }
  }

  #createServer(): Server {
    // Uploading a long video from a slow disk can take longer than the default timeout.
    const server = createServer({ requestTimeout: 0 }, (request, response) => {
      this.#answer(request, response).catch((error) => fail(response, 500, error))
    })
    const sockets = new WebSocketServer({ noServer: true })
    server.on('upgrade', (request, socket, head) => {
      socket.on('error', () => socket.destroy())
      const accessControl = this.#accessControl
      if (!accessControl?.isAllowedSocket(request) || !this.#isForThisDiary(request)) {
        socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
        return
      }
      sockets.handleUpgrade(request, socket, head, (page) => {
        const { pathname, searchParams } = addressOf(request)
        const { connection, widgets } = this.#parts
        accessControl.authenticate(page, request, () => {
          if (pathname === '/widgets') widgets.accept(page)
          else connection.accept(page, searchParams.has('returns'))
        })
      })
    })
    return server
  }

  /**
   * Listens on both IP addresses of `localhost`, or throws EADDRINUSE. If another program had the port on one of them, browsers
   * could connect to it instead of the diary, and it could read their key. `earlierKey` is a second valid key: see
   * `AccessControl`.
   */
  async listen(port: number, earlierKey?: string): Promise<AccessControl> {
    const ipv4Server = this.#servers['127.0.0.1']
    await listenAt(ipv4Server, port, '127.0.0.1')
    const usedPort = (ipv4Server.address() as AddressInfo).port
    try {
      await listenAt(this.#servers['::1'], usedPort, '::1')
    } catch (error) {
      // Other errors mean that this computer has no IPv6. Then IPv4 is enough.
      if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') {
        await new Promise((resolve) => ipv4Server.close(resolve).closeAllConnections())
        if (port === 0) return this.listen(0)
        throw error
      }
    }
    this.#accessControl = new AccessControl(this.#parts.secret, usedPort, earlierKey)
    this.#parts.driveAuthorization.port = usedPort
    return this.#accessControl
  }

  /**
   * Whether the request is meant for this diary. A page that is still open may belong to another diary, which had this port
   * before.
   */
  #isForThisDiary(request: IncomingMessage): boolean {
    const { dataRoot } = this.#parts.folders
    return (addressOf(request).searchParams.get('diary') ?? dataRoot) === dataRoot
  }

  close(): void {
    this.#parts.connection.close()
    this.#parts.widgets.end()
    for (const server of Object.values(this.#servers)) server.close().closeAllConnections()
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const accessControl = this.#accessControl
    const url = addressOf(request)
    const sharingKey = url.searchParams.get('sharing')
    if (
      url.pathname === '/share' &&
      request.method === 'POST' &&
      accessControl?.isAllowedShare(request, sharingKey)
    ) {
      return this.#parts.shares.receive(request, response)
    }
    if (!accessControl?.isAllowed(request)) return fail(response, 403)
    response.setHeader('Content-Security-Policy', contentPolicy(request.headers.host ?? ''))
    response.setHeader('X-Content-Type-Options', 'nosniff')
    response.setHeader('Referrer-Policy', 'no-referrer')
    response.setHeader('Cross-Origin-Resource-Policy', 'same-origin')
    // Without this header, a website that has opened the diary in a window could replace it by its own page and ask for the
    // passcode.
    response.setHeader('Cross-Origin-Opener-Policy', 'same-origin')

    // The page's files contain no private data. Private data is only sent over the WebSocket, by requests with a token, and from
    // the random addresses below `/foreign/`.
    const isMedia = ['/media', '/upload', '/record'].includes(url.pathname)
    if (isMedia && !accessControl.isMediaToken(url.searchParams.get('token'))) return fail(response, 401)
    // While the diary is locked, the server sends no media, but recordings and uploads that are in progress can continue.
    const isPrivate = url.pathname === '/media' || url.pathname.startsWith('/foreign/')
    if (isPrivate && this.#parts.lock.isLocked) return fail(response, 423)
    if (url.pathname === '/media') return this.#sendMedia(request, response, url.searchParams)
    if (url.pathname === '/upload' && request.method === 'POST') {
      return this.#parts.uploads.receive(request, response, url.searchParams.get('name') ?? '')
    }
    if (url.pathname === '/diary.webmanifest') {
      response.setHeader('Content-Type', 'application/manifest+json')
      const picture = launcherIconPath(this.#parts.settings.get('app_icon'))
      response.end(webManifest(picture, accessControl.isSharingKey(sharingKey) ? sharingKey : null))
      return
    }
    if (url.pathname === '/app') {
      if (isDriveRedirect(url.searchParams)) {
        return this.#parts.driveAuthorization.handleRedirect(url.searchParams, response)
      }
      response.writeHead(303, { Location: `/${url.search}` }).end()
      return
    }
    if (url.pathname.startsWith('/foreign/') && this.#parts.sandboxedPages.send(url.pathname, response))
      return
    if (url.pathname === '/record' && request.method === 'POST') {
      const { searchParams } = url
      await this.#parts.recordings.write(
        searchParams.get('name') ?? '',
        Number(searchParams.get('at')),
        request,
      )
      response.end()
      return
    }
    return this.#sendPage(request, response, pages.includes(url.pathname) ? 'index.html' : url.pathname)
  }

  #sendPage(request: IncomingMessage, response: ServerResponse, path: string): void {
    // The names of files in `assets` contain a hash of their content, so they can be cached for ever. Images have no hash.
    const isHashed = path.startsWith('/assets/') && !/^\/assets\/(images|example)\//.test(path)
    send(request, path, {
      root: this.#parts.pageFolder,
      index: false,
      immutable: isHashed,
      maxAge: isHashed ? '1y' : 0,
    })
      .on('error', () => fail(response, 404))
      .pipe(response)
  }

  /**
   * Returns the path of the requested media file. A photo in the device's album has a URL parameter of its own, `photo`. Stored
   * paths never lead to the album, so only the photo picker can show its photos.
   */
  async #fileOf(query: URLSearchParams): Promise<string> {
    const kept = query.get('kept')
    if (kept !== null) return this.#parts.thumbnails.fileOfWebPicture(kept)
    const photo = query.get('photo')
    if (photo === null) return this.#parts.files.resolve(query.get('path') ?? '')
    const [own] = await this.#parts.photos.onlyAlbumPhotos([photo])
    if (own === undefined) throw new Error('This photo isn’t in the album')
    return own
  }

  async #sendMedia(
    request: IncomingMessage,
    response: ServerResponse,
    query: URLSearchParams,
  ): Promise<void> {
    let file: string
    try {
      file = await this.#fileOf(query)
      const box = { width: Number(query.get('width')), height: Number(query.get('height')) }
      if (box.width || box.height) {
        const isWanted = () => !request.socket.destroyed
        file = await this.#parts.displayFiles.fileFor(file, box, query.has('best'), isWanted)
      }
    } catch (error) {
      return fail(response, error instanceof NotShowable ? 415 : 404)
    }
    // A media file can be an HTML or SVG page from an unknown source. If it is opened directly, it must not run with the rights
    // of the diary.
    response.setHeader('Content-Security-Policy', "sandbox; default-src 'none'; style-src 'unsafe-inline'")
    // The page requests pictures with a size. An SVG that is still one here couldn't be drawn by the core, and would block the
    // page. Browsers don't show a picture of this type.
    if (query.has('width') && /\.svgz?$/i.test(file))
      response.setHeader('Content-Type', 'application/octet-stream')
    send(request, encodeURIComponent(basename(file)), {
      root: dirname(file),
      index: false,
      dotfiles: 'allow',
      cacheControl: false,
    })
      .on('headers', () => response.setHeader('Cache-Control', 'private, no-cache'))
      // HTTP status 416 tells a media player that it has reached the end of the file.
      .on('error', ({ status }) => fail(response, status === 416 ? 416 : 404))
      .pipe(response)
  }
}

function listenAt(server: Server, port: number, host: string): Promise<void> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => {
      server.off('error', reject)
      resolve()
    })
  })
}

/** Returns the URL of a request. An invalid one, such as "//", counts as that of the start page. */
function addressOf({ url = '/' }: IncomingMessage): URL {
  const base = 'http://127.0.0.1'
  return new URL(URL.canParse(url, base) ? url : '/', base)
}

function fail(response: ServerResponse, status: number, error?: unknown): void {
  if (response.headersSent) {
    response.destroy()
    return
  }
  // Close the connection after an error. The rest of a failed upload isn't read, and would block the next request.
  response.writeHead(status, { 'Content-Type': 'application/json', Connection: 'close' })
  response.end(
    JSON.stringify({ error: error instanceof Error ? error.message : '', reason: classifyError(error) }),
  )
}
