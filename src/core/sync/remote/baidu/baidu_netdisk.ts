/*
 * Sends requests to Baidu Netdisk and turns its replies into records or errors. `#call` adds the
 * access token to the query and checks the reply; token requests and the transfer of a downloaded
 * file do without it. The token methods only return new tokens, so the caller must assign
 * `accessToken` before the next request. Both `accessToken` and `signal` are read at each request,
 * so a new value also applies in the middle of an upload.
 */
import { createHash } from 'node:crypto'
import { open, stat } from 'node:fs/promises'
import { basename } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { FormData } from 'undici'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { SarnicBaiduAuth, SarnicBaiduUserInfo } from '#common/records/sync/baidu_account.ts'
import type { AppCredentials } from '#common/records/sync/to_sync_config.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { readText, request, saveBody } from '#core/sync/http/request.ts'
import { BaiduError } from './baidu_error.ts'
import { Details, type Entry, Nothing, Page, Token, Upload, User } from './replies.ts'

export interface BaiduHosts {
  /** Base URL of the server that authorizes the app. */
  readonly open: string
  /**
   * Default host of `#call`, which also starts and finishes uploads. Only the parts themselves go
   * to `upload`.
   */
  readonly files: string
  readonly upload: string
}

export const baiduHosts = (keys: AppCredentials): BaiduHosts => ({
  open: keys.baiduOpenHost,
  files: keys.baiduHost,
  upload: keys.baiduUploadHost,
})

interface Registration {
  readonly appId: string
  readonly appSecret: string
}

interface ReplyFormat<Value> {
  fromJson(json: unknown): Value
}

type Values = Readonly<Record<string, string | number>>

/**
 * Sizes in bytes of the parts in which a file is uploaded. The index is the user's membership level (`vipType`): paying members
 * may send larger parts.
 */
const partSizes = [4, 16, 32].map((size) => size * 1024 * 1024)

/**
 * Values of `rtype`. With `failIfExists`, a taken name ends in an error, which callers can tell
 * from others by `isNameTaken`.
 */
const [overwrite, failIfExists] = [3, 0]
/**
 * Includes the first attempt, so a part is sent again at most nine times.
 */
const maxPartAttempts = 10

/** Client for the API of Baidu Netdisk. Throws the errors that the drive reports; only parts of an upload are sent again. */
export class BaiduNetdisk {
  readonly #hosts: BaiduHosts
  accessToken = ''
  /**
   * Can't abort until the caller assigns another signal, because nothing keeps the controller.
   */
  signal: AbortSignal = new AbortController().signal

  constructor(hosts: BaiduHosts) {
    this.#hosts = hosts
  }

  /** Gets access tokens for the code that the drive's authorization page has returned. */
  requestAccessToken = (registration: Registration, code: string, returnLink: string) =>
    this.#requestTokens(registration, { grant_type: 'authorization_code', code, redirect_uri: returnLink })

  refreshAccessToken = (registration: Registration, token: string) =>
    this.#requestTokens(registration, { grant_type: 'refresh_token', refresh_token: token })

  async getUserInfo(): Promise<SarnicBaiduUserInfo> {
    const user = await this.#call(User, '/rest/2.0/xpan/nas', { method: 'uinfo' })
    return SarnicBaiduUserInfo.of({
      baiduName: user.baidu_name,
      netdiskName: user.netdisk_name,
      avatarUrl: user.avatar_url,
      vipType: user.vip_type,
      uk: user.uk,
    })
  }

  /** Returns all files and folders below a folder of the drive, at any depth. */
  async listAll(path: string): Promise<Entry[]> {
    const entries: Entry[] = []
    // Only the drive's `has_more` ends the loop. A reply without that field counts as the last
    // page, since the field defaults to 0.
    for (let start = 0; ; ) {
      const params = { method: 'listall', path, recursion: 1, start, limit: 1000 }
      const page = await this.#call(Page, '/rest/2.0/xpan/multimedia', params)
      entries.push(...page.list)
      if (page.has_more === 0) return entries
      start = page.cursor
      await pause(1500, undefined, { signal: this.signal })
    }
  }

  async download(id: number, size: number, target: string): Promise<void> {
    // `fsids` is a JSON array in text form: id 123 is sent as `[123]`.
    const params = { method: 'filemetas', fsids: `[${id}]`, dlink: 1 }
    const { list } = await this.#call(Details, '/rest/2.0/xpan/multimedia', params)
    const link = list[0]?.dlink
    // Covers both an empty list and an entry without a link. The empty message makes `BaiduError`
    // use the app's text for the number.
    if (!link) throw new BaiduError(-9, '')
    // The token is appended with `&`, so the link must already have a query. Encoding keeps
    // characters such as `+` or `&` in the token from changing that query.
    const response = await request(`${link}&access_token=${encodeURIComponent(this.accessToken)}`, {
      headers: { 'user-agent': 'pan.baidu.com' },
      signal: this.signal,
    })
    if (!response.ok) throw toError('GET', response.status, await readText(response))
    await saveBody(response, target, size)
  }

  createFolder = (path: string) =>
    this.#call(
      Nothing,
      '/rest/2.0/xpan/file',
      { method: 'create' },
      toQuery({ path, size: 0, isdir: 1, rtype: failIfExists }),
    )

  delete = (path: string) =>
    this.#call(
      Nothing,
      '/rest/2.0/xpan/file',
      { method: 'filemanager', opera: 'delete' },
      toQuery({ async: 0, filelist: JSON.stringify([path]) }),
    )

  /** Uploads a file in parts. An existing file with the same name is replaced once all parts have arrived. */
  async upload(file: string, path: string, vipType: number): Promise<void> {
    // A level without an entry gets the smallest size: `vipType` 1 gives 16 MiB, but 5 gives 4
    // MiB.
    const parts = new FileParts(file, partSizes[vipType] ?? (partSizes[0] as number))
    const { size } = await stat(file)
    const checksums: string[] = []
    // The drive wants the checksums of all parts before the first one is sent. The file is
    // therefore read twice, which avoids holding all of it in memory. It must not change in
    // between, or the parts no longer match their checksums.
    for await (const part of parts) checksums.push(createHash('md5').update(part).digest('hex'))
    const fileParams = { path, size, isdir: 0, rtype: overwrite, block_list: JSON.stringify(checksums) }
    const precreateParams = toQuery({ ...fileParams, autoinit: 1 })
    const { uploadid } = await this.#call(
      Upload,
      '/rest/2.0/xpan/file',
      { method: 'precreate' },
      precreateParams,
    )
    let index = 0
    // Parts go one after another, and `partseq` counts from 0 in the same order as the checksums
    // in `block_list`.
    for await (const part of parts) await this.#uploadPart(part, { path, uploadid, partseq: index++ })
    await this.#call(
      Nothing,
      '/rest/2.0/xpan/file',
      { method: 'create' },
      toQuery({ ...fileParams, uploadid }),
    )
  }

  async #uploadPart(part: Uint8Array, target: Values): Promise<void> {
    const { FormData } = await import('undici')
    const params = { method: 'upload', type: 'tmpfile', ...target }
    for (let left = maxPartAttempts; ; ) {
      const body = new FormData()
      body.set('file', new Blob([part as Uint8Array<ArrayBuffer>]), basename(String(target.path)))
      try {
        await this.#call(Nothing, '/rest/2.0/pcs/superfile2', params, body, this.#hosts.upload)
        return
      } catch (error) {
        // An abort also makes the request fail. Checking it first ends the upload with the abort
        // reason instead of counting a failed attempt.
        this.signal.throwIfAborted()
        // An expired token is reported at once, because another attempt would send the same token.
        // `BaiduDataController` then renews it and starts the whole upload again.
        if (--left === 0 || (error instanceof BaiduError && error.needsNewToken)) throw error
        await pause(1000, undefined, { signal: this.signal })
      }
    }
  }

  async #requestTokens({ appId, appSecret }: Registration, params: Values): Promise<SarnicBaiduAuth> {
    const query = toQuery({ ...params, client_id: appId, client_secret: appSecret })
    const response = await request(`${this.#hosts.open}/oauth/2.0/token?${query}`, { signal: this.signal })
    const body = await readText(response)
    if (!response.ok) throw toError('GET', response.status, body)
    const token = Token.fromJson(JSON.parse(body))
    // The lifetime in seconds becomes a point in time in milliseconds: 3600 gives now plus
    // 3,600,000.
    return SarnicBaiduAuth.of({
      expiresIn: (now() + token.expires_in * 1000) as Instant,
      accessToken: token.access_token,
      refreshToken: token.refresh_token,
      sessionSecret: token.session_secret,
      sessionKey: token.session_key,
      scope: token.scope,
    })
  }

  async #call<Value>(
    reply: ReplyFormat<Value>,
    path: string,
    params: Values,
    sent?: URLSearchParams | FormData,
    host = this.#hosts.files,
  ): Promise<Value> {
    const response = await request(
      `${host}${path}?${toQuery({ ...params, access_token: this.accessToken })}`,
      {
        ...(sent && { method: 'POST', body: sent }),
        signal: this.signal,
      },
    )
    const body = await readText(response)
    const answer = tryParseJson(body)
    // The drive can report an error with a successful status, so `errno` is checked too. A reply
    // without `errno` counts as success.
    if (!response.ok || !isJsonObject(answer) || Number(answer.errno ?? 0) !== 0) {
      throw toError(path, response.status, body)
    }
    return reply.fromJson(answer)
  }
}

const toQuery = (values: Values) =>
  new URLSearchParams(Object.entries(values).map(([name, value]): [string, string] => [name, String(value)]))

/**
 * Returns the error for a failed request: a `BaiduError` if the response contains an error number, otherwise an `HttpError`.
 */
function toError(what: string, status: number, body: string): Error {
  const answer = tryParseJson(body)
  if (!isJsonObject(answer)) return new HttpError(what, status, body)
  // Some replies carry the number in `error_code` instead. If both are missing,
  // `Number(undefined)` is NaN and the result is an `HttpError`.
  const errno = Number(answer.errno ?? answer.error_code)
  if (!Number.isInteger(errno)) return new HttpError(what, status, body)
  return new BaiduError(errno, typeof answer.errmsg === 'string' ? answer.errmsg : '')
}

/** Reads a file in parts. An empty file has one empty part. */
class FileParts {
  readonly #file: string
  readonly #size: number

  constructor(file: string, size: number) {
    this.#file = file
    this.#size = size
  }

  /**
   * Each loop over the object opens the file anew and starts at its beginning, so the same
   * instance serves for both checksums and upload. The file is closed even if the loop is left
   * early.
   */
  async *[Symbol.asyncIterator](): AsyncGenerator<Uint8Array> {
    const handle = await open(this.#file)
    try {
      for (let at = 0; ; at += this.#size) {
        const { buffer, bytesRead } = await handle.read(Buffer.alloc(this.#size), 0, this.#size, at)
        // With parts of 16 MiB, a file of 40 MiB gives 16, 16 and 8. One of 32 MiB needs a third
        // read, which returns 0 bytes and yields nothing.
        if (bytesRead > 0 || at === 0) yield buffer.subarray(0, bytesRead)
        if (bytesRead < this.#size) return
      }
    } finally {
      await handle.close()
    }
  }
}
