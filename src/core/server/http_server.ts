import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { basename, dirname } from 'node:path'
import send from 'send'
import { WebSocketServer } from 'ws'
import { launcherPicture } from '#common/device/launcher_icons.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { StoredFiles } from '#core/files/stored_files.ts'
import type { ForeignPages } from '#core/links/foreign_pages.ts'
import { keepPicture, webPicturesIn } from '#core/links/web_pictures.ts'
import type { DiaryLock } from '#core/lock/diary_lock.ts'
import type { PhotoLibrary } from '#core/photos/photo_library.ts'
import { type DisplayImages, NotShowable } from '#core/pictures/display_images.ts'
import { isCheapSvg } from '#core/pictures/is_cheap_svg.ts'
import type { Recordings } from '#core/recordings/recordings.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { comesFromDrive, type DriveAuthorization } from '#core/sync/entrance/drive_authorization.ts'
import type { HomeWidgets } from '#core/widgets/home_widgets.ts'
import { Gate } from './gate.ts'
import type { MovedPageStorage } from './moved_page_storage.ts'
import type { PageConnection } from './page_connection.ts'
import type { SharedContentInbox } from './shared_content_inbox.ts'
import type { Uploads } from './uploads.ts'
import { webManifest } from './web_manifest.ts'

interface Parts {
  readonly key: string
  readonly pageFolder: string
  readonly line: PageConnection
  readonly lock: DiaryLock
  readonly uploads: Uploads
  readonly recordings: Recordings
  readonly foreignPages: ForeignPages
  readonly files: StoredFiles
  readonly thisDevice: ThisDevice
  readonly displayImages: DisplayImages
  readonly photos: PhotoLibrary
  readonly driveEntrance: DriveAuthorization
  readonly shares: SharedContentInbox
  readonly settings: KeyValueStore
  readonly movedMemory: MovedPageStorage
  readonly widgets: HomeWidgets
}

/**
 * The page may show pictures from the web that an entry links to. Connections are its own only, and what runs is its own
 * program: a media file comes from the same address and must never run.
 */
const contentPolicy = (host: string) =>
  [
    "default-src 'self'",
    `script-src http://${host}/assets/`,
    "img-src 'self' data: blob: https: http:",
    "media-src 'self' data: blob: https: http:",
    "font-src 'self' data:",
    "style-src 'self' 'unsafe-inline'",
    "connect-src 'self' data: blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    "frame-ancestors 'none'",
  ].join('; ')

/** What the built page draws: the diary, or the widgets of the home screen. */
const pages = ['/', '/widgets']

/** Serves the page to the browsers of this machine; its media and its uploads, and the line, to its owner only. */
export class HttpServer {
  readonly #parts: Parts
  /** One for each address of `localhost`: a browser tries the newer one first. */
  readonly #servers: Readonly<Record<'127.0.0.1' | '::1', Server>>
  #gate: Gate | undefined

  constructor(parts: Parts) {
    this.#parts = parts
    this.#servers = { '127.0.0.1': this.#createServer(), '::1': this.#createServer() }
  }

  #createServer(): Server {
    // A long video from a slow disk takes its time to come in.
    const server = createServer({ requestTimeout: 0 }, (request, response) => {
      this.#answer(request, response).catch((error) => fail(response, 500, error))
    })
    const sockets = new WebSocketServer({ noServer: true })
    server.on('upgrade', (request, socket, head) => {
      socket.on('error', () => socket.destroy())
      const gate = this.#gate
      if (!gate?.isOwnSocket(request) || !this.#isMeant(request)) {
        socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
        return
      }
      sockets.handleUpgrade(request, socket, head, (page) => {
        const { pathname, searchParams } = addressOf(request)
        const { line, widgets } = this.#parts
        gate.receive(page, request, () => {
          if (pathname === '/widgets') widgets.accept(page)
          else line.accept(page, searchParams.has('returns'))
        })
      })
    })
    return server
  }

  /**
   * Takes the port on both addresses, or throws EADDRINUSE: whoever else had it on one of them would be the diary for the
   * browser, and could read its key.
   */
  async listen(port: number): Promise<Gate> {
    const older = this.#servers['127.0.0.1']
    await listenAt(older, port, '127.0.0.1')
    const taken = (older.address() as AddressInfo).port
    try {
      await listenAt(this.#servers['::1'], taken, '::1')
    } catch (error) {
      // Some computers have the older address only.
      if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') {
        await new Promise((resolve) => older.close(resolve).closeAllConnections())
        if (port === 0) return this.listen(0)
        throw error
      }
    }
    this.#gate = new Gate(this.#parts.key, taken)
    this.#parts.driveEntrance.port = taken
    return this.#gate
  }

  /** A page that was left open may show another diary, which had this port before. */
  #isMeant(request: IncomingMessage): boolean {
    const { dataRoot } = this.#parts.thisDevice
    return (addressOf(request).searchParams.get('diary') ?? dataRoot) === dataRoot
  }

  close(): void {
    this.#parts.line.end()
    this.#parts.widgets.end()
    for (const server of Object.values(this.#servers)) server.close().closeAllConnections()
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const gate = this.#gate
    const url = addressOf(request)
    const sharingKey = url.searchParams.get('sharing')
    if (url.pathname === '/share' && request.method === 'POST' && gate?.isShared(request, sharingKey)) {
      return this.#parts.shares.receive(request, response)
    }
    if (!gate?.isOwn(request)) return fail(response, 403)
    response.setHeader('Content-Security-Policy', contentPolicy(request.headers.host ?? ''))
    response.setHeader('X-Content-Type-Options', 'nosniff')
    response.setHeader('Referrer-Policy', 'no-referrer')
    response.setHeader('Cross-Origin-Resource-Policy', 'same-origin')
    // A site that has opened the diary in a window could else put a page of its own there, which asks for the code.
    response.setHeader('Cross-Origin-Opener-Policy', 'same-origin')

    // The page itself holds nothing of the diary. What it shows comes by the line, and by these.
    const isMedia = ['/media', '/upload', '/record'].includes(url.pathname)
    if (isMedia && !gate.opensMedia(url.searchParams.get('token'))) return fail(response, 401)
    // Sounds and films that are being recorded or added still come in.
    const shows = url.pathname === '/media' || url.pathname.startsWith('/foreign/')
    if (shows && this.#parts.lock.isLocked) return fail(response, 423)
    if (url.pathname === '/media') return this.#sendMedia(request, response, url.searchParams)
    if (url.pathname === '/upload' && request.method === 'POST') {
      return this.#parts.uploads.receive(request, response, url.searchParams.get('name') ?? '')
    }
    if (url.pathname === '/diary.webmanifest') {
      response.setHeader('Content-Type', 'application/manifest+json')
      const picture = launcherPicture(this.#parts.settings.get('app_icon'))
      response.end(webManifest(picture, gate.letsShare(sharingKey) ? sharingKey : null))
      return
    }
    if (url.pathname === '/moved' && request.method === 'POST') {
      if (!gate.letsShare(sharingKey)) return fail(response, 401)
      return this.#parts.movedMemory.receive(request, response)
    }
    if (url.pathname === '/app') {
      if (comesFromDrive(url.searchParams)) {
        return this.#parts.driveEntrance.welcome(url.searchParams, response)
      }
      response.writeHead(303, { Location: `/${url.search}` }).end()
      return
    }
    if (url.pathname.startsWith('/foreign/') && this.#parts.foreignPages.send(url.pathname, response)) return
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
    // Vite puts a hash of the content into the names below assets, so those never change. Pictures keep their names.
    const hashed = path.startsWith('/assets/') && !/^\/assets\/(images|example)\//.test(path)
    send(request, path, {
      root: this.#parts.pageFolder,
      index: false,
      immutable: hashed,
      maxAge: hashed ? '1y' : 0,
    })
      .on('error', () => fail(response, 404))
      .pipe(response)
  }

  /** Photos of the album belong to the device: only the person's own picker shows them, and no stored row names them. */
  async #fileOf(query: URLSearchParams): Promise<string> {
    const kept = query.get('kept')
    if (kept !== null) return keepPicture(kept, await webPicturesIn(this.#parts.thisDevice.cacheRoot))
    const photo = query.get('photo')
    if (photo === null) return this.#parts.files.resolve(query.get('path') ?? '')
    const [own] = await this.#parts.photos.ownOf([photo])
    if (own === undefined) throw new Error('No photo of the album')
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
      if (!(await isCheapSvg(file))) throw new NotShowable()
      const box = { width: Number(query.get('width')), height: Number(query.get('height')) }
      if (box.width || box.height) {
        const isWanted = () => !request.socket.destroyed
        file = await this.#parts.displayImages.fileFor(file, box, query.has('best'), isWanted)
      }
    } catch (error) {
      return fail(response, error instanceof NotShowable ? 415 : 404)
    }
    // A media file may be an HTML or SVG page from anywhere: shown by itself, it must not act as the diary.
    response.setHeader('Content-Security-Policy', "sandbox; default-src 'none'; style-src 'unsafe-inline'")
    send(request, encodeURIComponent(basename(file)), {
      root: dirname(file),
      index: false,
      dotfiles: 'allow',
      cacheControl: false,
    })
      .on('headers', () => response.setHeader('Cache-Control', 'private, no-cache'))
      // A player that asks for more than there is learns that it has come to the end.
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

const addressOf = ({ url = '/' }: IncomingMessage) => new URL(url, 'http://127.0.0.1')

function fail(response: ServerResponse, status: number, error?: unknown): void {
  if (response.headersSent) {
    response.destroy()
    return
  }
  // Nobody reads the rest of an upload that failed, and the next request would wait behind it.
  response.writeHead(status, { 'Content-Type': 'application/json', Connection: 'close' })
  response.end(
    JSON.stringify({ error: error instanceof Error ? error.message : '', reason: reasonOf(error) }),
  )
}
