import { AppException } from '#common/errors/app_exception.ts'
import { Logger } from '#common/logging/logger.ts'
import { AppResponse } from '#common/records/account/app_response.ts'
import { DiaryUser } from '#common/records/account/diary_user.ts'
import type { KVHelper } from '#core/settings/key_value_store.ts'
import type { Services } from '#core/settings/service_keys.ts'
import { request } from '#core/sync/http/request.ts'
import type { DeviceId } from './device_id.ts'

const logger = new Logger('DiaryJsonAdapter')

/** Nobody looks at an empty list for longer. */
const patience = 30_000

interface Question {
  /** JSON text that is sent. Without it the server is only asked. */
  readonly data?: string
  readonly headers?: Readonly<Record<string, string>>
}

type Servers = Pick<Services, 'accountServer' | 'marketServer' | 'reviewers'>

/** Speaks JSON with the maker's servers. Whatever is no answer is an error that says why. */
export class DiaryJsonAdapter {
  readonly servers: Servers
  readonly #settings: KVHelper
  readonly #deviceId: DeviceId

  constructor(servers: Servers, settings: KVHelper, deviceId: DeviceId) {
    this.servers = servers
    this.#settings = settings
    this.#deviceId = deviceId
  }

  async request(server: string, path: string, { data, headers }: Question = {}): Promise<AppResponse> {
    if (server === '') throw new AppException('There is no server', 'errorNoServer')
    const url = server.replace(/\/+$/, '') + path
    const did = this.#deviceId.getDid()
    const token = this.#settings.record('user')?.token ?? ''
    const method = data === undefined ? 'GET' : 'POST'
    logger.fine(`request ${url} method: HttpMethod.${method} hasToken: ${token !== ''}`)
    const answer = await request(url, {
      method,
      headers: {
        d_id: did,
        os: 'Android',
        verCode: '2',
        ...(token !== '' && { Authorization: `Bearer ${token}` }),
        'content-type': 'application/json; charset=utf-8',
        ...headers,
      },
      ...(data !== undefined && { body: data }),
      signal: AbortSignal.timeout(patience),
    })
    if (answer.status === 401) {
      this.#deviceId.traceRefusal(url, did, answer.status)
      this.#signOut()
      throw new AppException('The session has expired', 'errorSignedOut')
    }
    const text = await answer.text()
    if (!answer.ok) throw new AppException(`${path} answered ${answer.status}`, 'errorServer')
    try {
      return AppResponse.fromString(text)
    } catch {
      throw new AppException(`${path} answered nonsense`, 'errorServer')
    }
  }

  #signOut(): void {
    const user = this.#settings.record('user')
    if (user) this.#settings.put('user', DiaryUser.toJsonText({ ...user, email: '', token: '' }))
  }
}
