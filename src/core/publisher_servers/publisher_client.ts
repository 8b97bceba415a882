import type { Response } from 'undici'
import { AppException } from '#common/errors/error_with_reason.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { Services } from '#core/settings/service_keys.ts'
import { request } from '#core/sync/http/request.ts'
import type { DeviceId } from './device_id.ts'

/** Timeout of a request in ms. The user is waiting for the result. */
const timeout = 30_000

type ServerSettings = Pick<
  Services,
  'accountServer' | 'accountCipherKey' | 'accountCipherIv' | 'marketServer' | 'reviewers'
>

type Session = Pick<DiaryUser, 'email' | 'token'>
const signedOut: Session = { email: '', token: '' }

export interface ServerRequest {
  readonly server: 'accountServer' | 'marketServer'
  /** Path of the request, including the query. */
  readonly path: string
  /** Body of a POST request. Without it, a GET request is sent. */
  readonly body?: string
  readonly contentType: string
  readonly headers?: Readonly<Record<string, string>> | undefined
  /** Device id to send. By default the id for the signed-in user. */
  readonly did?: string | undefined
}

/** Sends requests to the servers of the app's publisher. Each failure is thrown as an error with a reason. */
export class PublisherClient {
  readonly services: ServerSettings
  readonly #settings: KeyValueStore
  readonly deviceId: DeviceId

  constructor(services: ServerSettings, settings: KeyValueStore, deviceId: DeviceId) {
    this.services = services
    this.#settings = settings
    this.deviceId = deviceId
  }

  /** Returns the address of a server of the publisher. Throws if none is set. */
  addressOf(server: ServerRequest['server']): string {
    const address = this.services[server]
    if (address === '') throw new AppException(`No address is set for ${server}`, 'errorNoServer')
    return address
  }

  async send({ server, path, body, contentType, headers, did }: ServerRequest): Promise<Response> {
    const url = this.addressOf(server).replace(/\/+$/, '') + path
    const d_id = did ?? this.deviceId.getDid()
    const { token } = this.user
    const method = body === undefined ? 'GET' : 'POST'
    const response = await request(url, {
      method,
      headers: {
        d_id,
        os: 'Android',
        verCode: '2',
        'content-type': contentType,
        ...(token !== '' && { Authorization: `Bearer ${token}` }),
        ...headers,
      },
      ...(body !== undefined && { body }),
      signal: AbortSignal.timeout(timeout),
    })
    if (response.ok) return response
    await response.body?.cancel()
    if (response.status !== 401)
      throw new AppException(`${server} returned the status ${response.status}`, 'errorServer')
    this.deviceId.traceRefusal(url, d_id, response.status)
    // The user may have signed in again meanwhile. A late response must not end the new session.
    if (token === this.user.token) await this.signOut()
    throw new AppException('The session has expired', 'errorSignedOut')
  }

  /** The signed-in user. Both fields are empty if nobody is signed in. */
  get user(): Session {
    return this.#settings.record('user') ?? signedOut
  }

  /** Stores the email address and the token of the signed-in user. Resolves when they are on the disk. */
  async signIn({ email, token }: Session): Promise<void> {
    const user = this.#settings.record('user') ?? DiaryUser.empty()
    this.#settings.put('user', DiaryUser.toJsonText({ ...user, email, token }))
    await this.#settings.flushed()
  }

  signOut = (): Promise<void> => this.signIn(signedOut)
}
