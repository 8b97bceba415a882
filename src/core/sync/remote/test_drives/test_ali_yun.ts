/*
 * Answers the requests of Aliyun Drive from the files and tokens kept in `TestDrive`. An upload
 * takes three requests: `openFile/create` reserves an upload id, a request to `/part/` stores the
 * bytes under it, and `openFile/complete` turns them into a file that listings can show. Downloads
 * take two, one for the URL and one for the bytes. Folders are files whose content is null, and
 * `place` is the id of the parent folder.
 */
import type { IncomingMessage } from 'node:http'
import { TestDrive } from './test_drive.ts'

/**
 * The status is 401 even for a missing file, so a client can tell an expired token from other
 * errors only by `code`.
 */
const refusal = (code: string) => [401, { code, message: 'no', requestId: '7' }] as const

/** Simulates the API of Aliyun Drive. */
export class TestAliYun extends TestDrive {
  /**
   * Uploads by upload id. `content` is missing until the bytes have arrived.
   */
  readonly #uploads = new Map<string, { readonly place: string; readonly name: string; content?: Buffer }>()

  /**
   * The requests before the token check come without an access token: bytes are reached by a URL
   * handed out earlier, and the authorization requests are what leads to a token.
   */
  reply(url: URL, body: Buffer, { headers }: IncomingMessage): object | Buffer | readonly [number, object] {
    if (url.pathname === '/bytes') {
      const id = Number(url.searchParams.get('id'))
      return this.files.find((file) => file.id === id)?.content ?? Buffer.alloc(0)
    }
    if (url.pathname.startsWith('/part/')) {
      const upload = this.#uploads.get(url.pathname.slice(6))
      // Refuses bytes sent with a content type, so an upload fails if the client adds this header.
      if (!upload || headers['content-type']) return [403, {}]
      upload.content = body
      return {}
    }
    if (url.pathname === '/oauth/authorize') {
      const back = new URL(url.searchParams.get('redirect_uri') ?? '')
      back.searchParams.set('code', 'once')
      back.searchParams.set('state', url.searchParams.get('state') ?? '')
      // `TestDrive` sends the object of a 302 response as headers too, which makes `location` work
      // as a redirect.
      return [302, { location: back.href }]
    }
    const asked = body.length > 0 ? JSON.parse(String(body)) : {}
    if (url.pathname === '/oauth/access_token') {
      const tokens = this.createTokens(asked.refresh_token ?? null)
      if (!tokens) return [400, { code: 'RefreshTokenExpired', message: 'gone' }]
      const [access_token, refresh_token] = tokens
      return { token_type: 'Bearer', access_token, refresh_token, expires_in: 7200 }
    }
    // Cuts off "Bearer " with its 7 characters, so "Bearer access 3" is looked up as "access 3".
    if (!this.access.has(headers.authorization?.slice(7) ?? '')) return refusal('AccessTokenExpired')
    switch (url.pathname.replace('/adrive/v1.0/', '')) {
      case 'user/getDriveInfo':
        return { name: 'Nora', avatar: '', backup_drive_id: '', resource_drive_id: 'resources' }
      case 'openFile/list': {
        // Files are stored in the order of their creation, so this lists the newest first.
        const all = this.files.filter(({ place }) => place === asked.parent_file_id).toReversed()
        // Returns only two files per page, so that a listing has several pages.
        const start = Number(asked.marker)
        const items = all.slice(start, start + 2).map(({ id, name, content }) => {
          // Ids count upwards, so using them as seconds gives later files a later time: id 5 was
          // created 5 seconds after the start of 1970.
          const created_at = new Date(id * 1000).toISOString()
          const type = content ? 'file' : 'folder'
          return { file_id: String(id), name, size: content?.length ?? 0, type, created_at }
        })
        // With five files, the markers are "2" and "4", and the third page ends the listing with
        // an empty one.
        return { items, next_marker: start + 2 < all.length ? String(start + 2) : '' }
      }
      case 'openFile/create': {
        const place = asked.parent_file_id
        const known = this.files.find((file) => file.place === place && file.name === asked.name)
        if (asked.type === 'folder') {
          const { id } = known ?? this.add({ place, name: asked.name, content: null })
          return { file_id: String(id), exist: known !== undefined }
        }
        // An existing file is neither replaced nor given an upload URL. To change its content, a
        // client has to delete it first.
        if (known) return { file_id: String(known.id), exist: true }
        const upload_id = String(this.nextId())
        this.#uploads.set(upload_id, { place, name: asked.name })
        const part_info_list = [{ part_number: 1, upload_url: `${this.host}/part/${upload_id}` }]
        // `file_id` is only the upload id here. The finished file gets a new id from `add`.
        return { drive_id: asked.drive_id, file_id: upload_id, upload_id, part_info_list }
      }
      case 'openFile/complete': {
        const upload = this.#uploads.get(asked.upload_id)
        // Refuses to complete an upload whose bytes never arrived. An empty file passes, as an
        // empty buffer is truthy.
        if (!upload?.content) return refusal('NotFound.FileId')
        this.add({ ...upload, content: upload.content })
        return {}
      }
      case 'openFile/getDownloadUrl': {
        const file = this.files.find(({ id }) => String(id) === asked.file_id)
        if (!file) return refusal('NotFound.FileId')
        return { method: 'GET', url: `${this.host}/bytes?id=${file.id}`, size: file.content?.length ?? 0 }
      }
      case 'openFile/recyclebin/trash':
        this.files = this.files.filter(({ id }) => String(id) !== asked.file_id)
        return {}
      default:
        return [404, {}]
    }
  }
}
