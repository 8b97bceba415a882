import { createHash } from 'node:crypto'
import { open, stat } from 'node:fs/promises'
import { basename } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { FormData } from 'undici'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { SarnicBaiduAuth, SarnicBaiduUserInfo } from '#common/records/sync/sarnic_baidu.ts'
import type { ServiceKeys } from '#common/records/sync/to_sync_config.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { request, saveBody, textOf } from '#core/sync/http/request.ts'
import { BaiduError } from './baidu_error.ts'
import { Details, type Entry, Nothing, Page, Token, Upload, User } from './replies.ts'

export interface BaiduHosts {
  /** Host for authorization. */
  readonly open: string
  readonly files: string
  readonly upload: string
}

export const baiduHosts = (keys: ServiceKeys): BaiduHosts => ({
  open: keys.baiduOpenHost,
  files: keys.baiduHost,
  upload: keys.baiduUploadHost,
})

interface Registration {
  readonly appId: string
  readonly appSecret: string
}

interface Reply<Value> {
  fromJson(json: unknown): Value
}

type Values = Readonly<Record<string, string | number>>

/**
 * Part sizes in bytes for uploads. The index is the user's membership level (`vipType`): paying members may send larger parts.
 */
const pieceSizes = [4, 16, 32].map((size) => size * 1024 * 1024)

const [inPlaceOfOld, refuse] = [3, 0]
const uploadTries = 10

/** Client for the API of Baidu Netdisk. Throws the drive's errors; only parts of an upload are sent again. */
export class BaiduNetdisk {
  readonly #hosts: BaiduHosts
  accessToken = ''
  signal: AbortSignal = new AbortController().signal

  constructor(hosts: BaiduHosts) {
    this.#hosts = hosts
  }

  /** Exchanges the code from the drive's page for tokens. */
  requestAccessToken = (registration: Registration, code: string, returnLink: string) =>
    this.#grant(registration, { grant_type: 'authorization_code', code, redirect_uri: returnLink })

  refreshAccessToken = (registration: Registration, token: string) =>
    this.#grant(registration, { grant_type: 'refresh_token', refresh_token: token })

  async getUserInfo(): Promise<SarnicBaiduUserInfo> {
    const user = await this.#ask(User, '/rest/2.0/xpan/nas', { method: 'uinfo' })
    return SarnicBaiduUserInfo.of({
      baiduName: user.baidu_name,
      netdiskName: user.netdisk_name,
      avatarUrl: user.avatar_url,
      vipType: user.vip_type,
      uk: user.uk,
    })
  }

  /** Returns all files and folders below a folder, at any depth. */
  async listAll(path: string): Promise<Entry[]> {
    const entries: Entry[] = []
    for (let start = 0; ; ) {
      const asked = { method: 'listall', path, recursion: 1, start, limit: 1000 }
      const page = await this.#ask(Page, '/rest/2.0/xpan/multimedia', asked)
      entries.push(...page.list)
      if (page.has_more === 0) return entries
      start = page.cursor
      await pause(1500, undefined, { signal: this.signal })
    }
  }

  async download(id: number, size: number, target: string): Promise<void> {
    const asked = { method: 'filemetas', fsids: `[${id}]`, dlink: 1 }
    const { list } = await this.#ask(Details, '/rest/2.0/xpan/multimedia', asked)
    const link = list[0]?.dlink
    if (!link) throw new BaiduError(-9, '')
    const response = await request(`${link}&access_token=${encodeURIComponent(this.accessToken)}`, {
      headers: { 'user-agent': 'pan.baidu.com' },
      signal: this.signal,
    })
    if (!response.ok) throw errorOf('GET', response.status, await textOf(response))
    await saveBody(response, target, size)
  }

  createFolder = (path: string) =>
    this.#ask(
      Nothing,
      '/rest/2.0/xpan/file',
      { method: 'create' },
      queryOf({ path, size: 0, isdir: 1, rtype: refuse }),
    )

  delete = (path: string) =>
    this.#ask(
      Nothing,
      '/rest/2.0/xpan/file',
      { method: 'filemanager', opera: 'delete' },
      queryOf({ async: 0, filelist: JSON.stringify([path]) }),
    )

  /** Uploads a file in parts. Replaces an existing file with this name once all parts have arrived. */
  async upload(file: string, path: string, vipType: number): Promise<void> {
    const pieces = new Pieces(file, pieceSizes[vipType] ?? (pieceSizes[0] as number))
    const { size } = await stat(file)
    const sums: string[] = []
    for await (const piece of pieces) sums.push(createHash('md5').update(piece).digest('hex'))
    const facts = { path, size, isdir: 0, rtype: inPlaceOfOld, block_list: JSON.stringify(sums) }
    const begun = queryOf({ ...facts, autoinit: 1 })
    const { uploadid } = await this.#ask(Upload, '/rest/2.0/xpan/file', { method: 'precreate' }, begun)
    let index = 0
    for await (const piece of pieces) await this.#sendPiece(piece, { path, uploadid, partseq: index++ })
    await this.#ask(Nothing, '/rest/2.0/xpan/file', { method: 'create' }, queryOf({ ...facts, uploadid }))
  }

  async #sendPiece(piece: Uint8Array, place: Values): Promise<void> {
    const { FormData } = await import('undici')
    const asked = { method: 'upload', type: 'tmpfile', ...place }
    for (let left = uploadTries; ; ) {
      const body = new FormData()
      body.set('file', new Blob([piece as Uint8Array<ArrayBuffer>]), basename(String(place.path)))
      try {
        await this.#ask(Nothing, '/rest/2.0/pcs/superfile2', asked, body, this.#hosts.upload)
        return
      } catch (error) {
        this.signal.throwIfAborted()
        if (--left === 0 || (error instanceof BaiduError && error.isAboutToken)) throw error
        await pause(1000, undefined, { signal: this.signal })
      }
    }
  }

  async #grant({ appId, appSecret }: Registration, asked: Values): Promise<SarnicBaiduAuth> {
    const query = queryOf({ ...asked, client_id: appId, client_secret: appSecret })
    const response = await request(`${this.#hosts.open}/oauth/2.0/token?${query}`, { signal: this.signal })
    const body = await textOf(response)
    if (!response.ok) throw errorOf('GET', response.status, body)
    const token = Token.fromJson(JSON.parse(body))
    return SarnicBaiduAuth.of({
      expiresIn: (now() + token.expires_in * 1000) as Millis,
      accessToken: token.access_token,
      refreshToken: token.refresh_token,
      sessionSecret: token.session_secret,
      sessionKey: token.session_key,
      scope: token.scope,
    })
  }

  async #ask<Value>(
    reply: Reply<Value>,
    path: string,
    asked: Values,
    sent?: URLSearchParams | FormData,
    host = this.#hosts.files,
  ): Promise<Value> {
    const response = await request(
      `${host}${path}?${queryOf({ ...asked, access_token: this.accessToken })}`,
      {
        ...(sent && { method: 'POST', body: sent }),
        signal: this.signal,
      },
    )
    const body = await textOf(response)
    const answer = tryParseJson(body)
    if (!response.ok || !isJsonObject(answer) || Number(answer.errno ?? 0) !== 0) {
      throw errorOf(path, response.status, body)
    }
    return reply.fromJson(answer)
  }
}

const queryOf = (values: Values) =>
  new URLSearchParams(Object.entries(values).map(([name, value]): [string, string] => [name, String(value)]))

/** Returns a `BaiduError` if the response contains an error number, otherwise an `HttpError`. */
function errorOf(what: string, status: number, body: string): Error {
  const answer = tryParseJson(body)
  if (!isJsonObject(answer)) return new HttpError(what, status, body)
  const errno = Number(answer.errno ?? answer.error_code)
  if (!Number.isInteger(errno)) return new HttpError(what, status, body)
  return new BaiduError(errno, typeof answer.errmsg === 'string' ? answer.errmsg : '')
}

/** Reads a file in parts. An empty file has one empty part. */
class Pieces {
  readonly #file: string
  readonly #size: number

  constructor(file: string, size: number) {
    this.#file = file
    this.#size = size
  }

  async *[Symbol.asyncIterator](): AsyncGenerator<Uint8Array> {
    const handle = await open(this.#file)
    try {
      for (let at = 0; ; at += this.#size) {
        const { buffer, bytesRead } = await handle.read(Buffer.alloc(this.#size), 0, this.#size, at)
        if (bytesRead > 0 || at === 0) yield buffer.subarray(0, bytesRead)
        if (bytesRead < this.#size) return
      }
    } finally {
      await handle.close()
    }
  }
}
