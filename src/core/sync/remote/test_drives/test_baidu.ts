/*
 * Answers the requests of Baidu Netdisk from the files and tokens kept in `TestDrive`. Apart from
 * tokens, downloads and uploaded parts, the `method` parameter alone selects the response.
 * Uploaded parts are kept by their MD5 until `create` names the sums of a file in order and joins
 * them. Here `place` is the whole path of a file, and folders have null as content.
 */
import { createHash } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { basename } from 'node:path'
import { TestDrive } from './test_drive.ts'

/** Simulates the API of Baidu Netdisk. */
export class TestBaidu extends TestDrive {
  readonly #pieces = new Map<string, Buffer>()

  reply({ pathname, searchParams: asked }: URL, body: Buffer, { headers }: IncomingMessage) {
    if (pathname === '/oauth/2.0/token') return this.#enter(asked)
    // The access token is part of the query, and download links need it too.
    if (!this.access.has(asked.get('access_token'))) return [403, { errno: 31045 }] as const
    const link = `/link?id=${asked.get('id')}`
    if (pathname === '/link') {
      // The equals sign is part of the comparison, so a link for id 15 doesn't match the file with
      // id 5.
      const file = this.files.find(({ id }) => link.endsWith(`=${id}`))
      return headers['user-agent'] === 'pan.baidu.com' ? (file?.content ?? {}) : ([403, {}] as const)
    }
    if (pathname.endsWith('superfile2')) {
      // The uploaded part of a file is the content of the only field in a multipart form.
      const content = body.subarray(body.indexOf('\r\n\r\n') + 4, body.lastIndexOf('\r\n--'))
      const md5 = createHash('md5').update(content).digest('hex')
      // Copies the part, because `subarray` only gives a view of the memory of the whole request
      // body.
      this.#pieces.set(md5, Buffer.from(content))
      return { md5 }
    }
    const sent = new URLSearchParams(String(body))
    switch (asked.get('method')) {
      case 'uinfo':
        return { errno: 0, baidu_name: 'Nora', netdisk_name: 'nora', avatar_url: '', vip_type: 0, uk: 7 }
      case 'listall': {
        const start = Number(asked.get('start'))
        // Includes files in subfolders at any depth. Due to the slash, a listing of /a/Data
        // contains neither the folder itself nor anything in /a/Data2.
        const all = this.files.filter(({ place }) => place.startsWith(`${asked.get('path')}/`))
        const list = all.slice(start, start + 100).map(({ id, place, content }) => {
          return {
            fs_id: id,
            path: place,
            size: content?.length ?? 0,
            isdir: content ? 0 : 1,
            server_ctime: id,
          }
        })
        // With 250 files, the pages start at 0, 100 and 200. The third has no successor, as 300
        // isn't less than 250.
        return { errno: 0, list, has_more: start + 100 < all.length ? 1 : 0, cursor: start + 100 }
      }
      case 'filemetas': {
        const [id] = JSON.parse(asked.get('fsids') ?? '[]')
        return { errno: 0, list: [{ dlink: `${this.host}/link?id=${id}` }] }
      }
      case 'precreate':
        // All uploads can share one id because `create` finds the parts by their MD5.
        return { errno: 0, uploadid: 'up', block_list: [0] }
      case 'create':
        return this.#create(sent)
      case 'filemanager': {
        const paths: string[] = JSON.parse(sent.get('filelist') ?? '[]')
        this.files = this.files.filter(({ place }) => !paths.includes(place))
        return { errno: 0 }
      }
      default:
        return { errno: 2 }
    }
  }

  #enter(asked: URLSearchParams): object | readonly [number, object] {
    // The parameter is null when a code is exchanged after an authorization, and then new tokens
    // are issued without a check.
    const tokens = this.createTokens(asked.get('refresh_token'))
    if (!tokens) return [400, { error: 'expired_token', error_description: 'refresh token has been used' }]
    const [access_token, refresh_token] = tokens
    return {
      access_token,
      refresh_token,
      expires_in: 2592000,
      session_secret: '',
      session_key: '',
      scope: '',
    }
  }

  #create(sent: URLSearchParams): object {
    const place = sent.get('path') ?? ''
    const known = this.files.find((file) => file.place === place)
    if (sent.get('isdir') === '1') {
      if (known) return { errno: -8 }
      this.add({ place, name: basename(place), content: null })
      return { errno: 0 }
    }
    const sums: string[] = JSON.parse(sent.get('block_list') ?? '[]')
    // Keeps the order of the sums and drops unknown ones, so a shorter result means that a part is
    // missing: with three sums and two known parts, the file isn't created.
    const pieces = sums.flatMap((sum) => this.#pieces.get(sum) ?? [])
    if (pieces.length < sums.length) return { errno: 31363 }
    // Unlike in Aliyun Drive, a file with the same path is replaced, and the new one gets a new id
    // and thereby a later time.
    this.files = this.files.filter((file) => file !== known)
    this.add({ place, name: basename(place), content: Buffer.concat(pieces) })
    return { errno: 0 }
  }
}
