import { stat } from 'node:fs/promises'
import { setTimeout as pause } from 'node:timers/promises'
import type { Response } from 'undici'
import { HttpError } from '#core/sync/http/http_error.ts'
import { readText, request, saveBody } from '#core/sync/http/request.ts'
import { ADriveException } from './a_drive_exception.ts'
import { AliAuth, CreateDir, CreateFile, DownloadFile, DriveFiles, DriverUser } from './replies.ts'

interface Registration {
  /** Base URL of the API of Aliyun Drive. */
  readonly host: string
  readonly clientId: string
  readonly clientSecret: string
}

interface ReplyFormat<Value> {
  fromJson(json: unknown): Value
}

const json = { 'content-type': 'application/json; charset=utf-8' }

/** Client for the API of Aliyun Drive. Throws the drive's errors without trying again. */
export class AliYunDrive {
  readonly #registration: Registration
  /** Access token for the drive. All requests need it, except those that fetch tokens. */
  accessToken = ''
  signal: AbortSignal = new AbortController().signal

  constructor(registration: Registration) {
    this.#registration = registration
  }

  /** Gets access tokens for the code that the drive's authorization page has returned. */
  getToken = (code: string) => this.#requestTokens({ grant_type: 'authorization_code', code })

  refreshToken = (token: string) => this.#requestTokens({ grant_type: 'refresh_token', refresh_token: token })

  getUserDriverInfo = () => this.#call(DriverUser, '/adrive/v1.0/user/getDriveInfo')

  /** Returns one page of the files in a folder of the drive, newest first. */
  getFileList = (drive: string, marker: string, folder: string) =>
    this.#call(DriveFiles, '/adrive/v1.0/openFile/list', {
      drive_id: drive,
      parent_file_id: folder,
      type: 'all',
      limit: 100,
      marker,
      order_by: 'created_at',
      order_direction: 'DESC',
    })

  /** Creates a folder in the drive. If it exists already, returns the existing one. */
  createDir = (name: string, drive: string, parent = 'root') =>
    this.#call(CreateDir, '/adrive/v1.0/openFile/create', {
      drive_id: drive,
      parent_file_id: parent,
      name,
      type: 'folder',
      check_name_mode: 'refuse',
    })

  /** Uploads a file to the drive. If the folder already has a file with this name, that file stays. */
  async uploadFile(file: string, name: string, drive: string, folder: string): Promise<void> {
    const created = await this.#call(CreateFile, '/adrive/v1.0/openFile/create', {
      drive_id: drive,
      parent_file_id: folder,
      name,
      type: 'file',
      check_name_mode: 'refuse',
    })
    const [part] = created.part_info_list
    if (created.exist || (!part && created.rapid_upload)) return
    if (!part) throw new ADriveException('uploadFailed', 'The drive has returned no URL for the upload')
    const headers = { authorization: `Bearer ${this.accessToken}`, 'content-type': '' }
    const response = await request(part.upload_url, { method: 'PUT', headers, file, signal: this.signal })
    const body = await readText(response)
    if (!response.ok) throw new HttpError('PUT', response.status, body)
    const { drive_id, file_id, upload_id } = created
    await this.#call(null, '/adrive/v1.0/openFile/complete', { drive_id, file_id, upload_id })
  }

  async downloadFile(drive: string, id: string, target: string): Promise<void> {
    // Pauses before each download, because the drive limits the number of requests.
    await pause(150, undefined, { signal: this.signal })
    const params = { drive_id: drive, file_id: id, expire_sec: 900 }
    const { method, url, size } = await this.#call(
      DownloadFile,
      '/adrive/v1.0/openFile/getDownloadUrl',
      params,
    )
    const response = await request(url, {
      method: method || 'GET',
      headers: { authorization: `Bearer ${this.accessToken}`, range: `bytes=0-${size}` },
      signal: this.signal,
    })
    if (response.status >= 500) throw new HttpError('GET', response.status, await readText(response))
    const isSent = [200, 206].includes(response.status)
    if (isSent) await saveBody(response, target, size)
    else await response.body?.cancel()
    if (isSent && (await stat(target)).size === size) return
    await this.#waitIfThrottled(response)
    throw new ADriveException('downloadFailed', 'The download failed')
  }

  moveFileToTrash = (drive: string, id: string) =>
    this.#call(null, '/adrive/v1.0/openFile/recyclebin/trash', { drive_id: drive, file_id: id })

  async #requestTokens(params: Readonly<Record<string, string>>): Promise<AliAuth> {
    const { host, clientId, clientSecret } = this.#registration
    const response = await request(`${host}/oauth/access_token`, {
      method: 'POST',
      headers: json,
      body: JSON.stringify({ client_id: clientId, client_secret: clientSecret, ...params }),
      signal: this.signal,
    })
    const body = await readText(response)
    if (!response.ok) throw new HttpError('POST', response.status, body)
    if (response.status !== 200) throw ADriveException.fromText(body)
    return AliAuth.fromJson(JSON.parse(body))
  }

  async #call<Value>(reply: ReplyFormat<Value>, path: string, params?: object): Promise<Value>
  async #call(reply: null, path: string, params?: object): Promise<void>
  async #call<Value>(
    reply: ReplyFormat<Value> | null,
    path: string,
    params?: object,
  ): Promise<Value | undefined> {
    const response = await request(this.#registration.host + path, {
      method: 'POST',
      headers: { ...json, authorization: `Bearer ${this.accessToken}` },
      ...(params && { body: JSON.stringify(params) }),
      signal: this.signal,
    })
    const body = await readText(response)
    if (response.status >= 500) throw new HttpError('POST', response.status, body)
    if (response.status === 200) return reply?.fromJson(JSON.parse(body))
    await this.#waitIfThrottled(response)
    throw ADriveException.fromText(body)
  }

  /** If the drive has refused a request because there were too many, waits as long as the drive demands. */
  async #waitIfThrottled({ status, headers }: Response): Promise<void> {
    const wanted = Number.parseInt(headers.get('x-retry-after') ?? '', 10)
    if (status === 429 && wanted > 0) await pause(wanted + 100, undefined, { signal: this.signal })
  }
}
