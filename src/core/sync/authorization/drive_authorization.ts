import { randomBytes } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import { AppException } from '#common/errors/error_with_reason.ts'
import { AliSyncConfig } from '#common/records/sync/ali_sync_config.ts'
import type { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { AppCredentials } from '#common/records/sync/to_sync_config.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { isSameSecret } from '#core/server/is_same_secret.ts'
import { isLoopbackUrl } from '#core/sync/control/get_network_types.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { AliYunDrive } from '#core/sync/remote/ali_yun/ali_yun_drive.ts'
import type { AliAuth } from '#core/sync/remote/ali_yun/replies.ts'
import { BaiduNetdisk, baiduHosts } from '#core/sync/remote/baidu/baidu_netdisk.ts'

type Drive = 'aliYunDriver' | 'baiduDriver'

/** Time in ms in which the user must sign in to the cloud drive. They may have to wait for a code by email. */
const authorizationTimeout = 15 * aMinute

/** Value of the parameter `method` in the link by which the page of a cloud drive returns to the app. */
const returnMethods = { aliYunDriver: 'aliAuth', baiduDriver: 'baiduAuth' } as const

export const isDriveRedirect = (link: URLSearchParams): boolean =>
  Object.values<string | null>(returnMethods).includes(link.get('method'))

/**
 * Gets access to the user's cloud drive (OAuth). The user agrees on a page of the drive, which redirects back with a code. An
 * attacker could send the user such a link with a code for the attacker's own drive, and the diary would be uploaded there. So
 * the link must contain the random `state` of the current request, and works only once.
 */
export class DriveAuthorization {
  readonly #keys: AppCredentials
  readonly #change: (changes: Partial<SyncPreference>) => Promise<void>
  readonly #syncPendingChanges: () => void
  /** Port of the app's own server. Undefined until the server listens. */
  port: number | undefined
  #request: { readonly drive: Drive; readonly state: string; readonly end: number } | undefined

  constructor(
    keys: AppCredentials,
    change: (changes: Partial<SyncPreference>) => Promise<void>,
    syncPendingChanges: () => void,
  ) {
    this.#keys = keys
    this.#change = change
    this.#syncPendingChanges = syncPendingChanges
  }

  /** Starts an authorization request. Returns the URL of the cloud drive's page, on which the user agrees. */
  start(drive: Drive): string {
    const { returnLink } = this.#keys
    if (this.port && isLoopbackUrl(returnLink) && Number(new URL(returnLink).port) !== this.port) {
      // The drive would redirect to another port than that of our server. Another user of this computer may listen there and
      // would get the code for the drive.
      throw new AppException('The drive would redirect to another port', 'errorOtherPort')
    }
    const state = randomBytes(24).toString('base64url')
    this.#request = { drive, state, end: performance.now() + authorizationTimeout }
    const keys = this.#keys
    const redirect_uri = this.#getRedirectUri(drive)
    if (drive === 'aliYunDriver') {
      return `${keys.aliYunHost}/oauth/authorize?${new URLSearchParams({
        client_id: keys.aliYunClientId,
        redirect_uri,
        scope: 'user:base,file:all:read,file:all:write',
        response_type: 'code',
        auto_login: 'true',
        state,
      })}`
    }
    return `${keys.baiduOpenHost}/oauth/2.0/authorize?${new URLSearchParams({
      response_type: 'code',
      client_id: keys.baiduAppKey,
      redirect_uri,
      scope: 'basic,netdisk',
      display: 'mobile',
      state,
    })}`
  }

  /** Handles the redirect from the cloud drive's page, and shows the user whether the authorization succeeded. */
  async handleRedirect(link: URLSearchParams, response: ServerResponse): Promise<void> {
    const words = (await this.#handleCode(link)).replaceAll('&', '&amp;').replaceAll('<', '&lt;')
    response.setHeader('Content-Type', 'text/html; charset=utf-8')
    response.end(
      `<!doctype html><meta name="viewport" content="width=device-width"><title>${S.appName}</title>
      <body style="display:grid;place-items:center;min-height:90vh;font:18px system-ui">${words}`,
    )
  }

  async #handleCode(link: URLSearchParams): Promise<string> {
    const request = this.#request
    const code = link.get('code')
    const isValid =
      request &&
      performance.now() < request.end &&
      link.get('method') === returnMethods[request.drive] &&
      isSameSecret(link.get('state'), request.state)
    if (!isValid || !code) return S.authorizationFailedRetry
    this.#request = undefined
    try {
      if (request.drive === 'baiduDriver') await this.#authorizeBaidu(code)
      else if (!(await this.#authorizeAliYun(code))) return S.authorizationFailedInsufficientSpace
      return S.authorizationSuccess
    } catch (error) {
      return S.authorizationFailedRetryWithError(syncErrorText(error, request.drive))
    }
  }

  async #authorizeBaidu(code: string): Promise<void> {
    const { baiduAppKey, baiduSecretKey } = this.#keys
    const disk = new BaiduNetdisk(baiduHosts(this.#keys))
    const registration = { appId: baiduAppKey, appSecret: baiduSecretKey }
    const auth = await disk.requestAccessToken(registration, code, this.#getRedirectUri('baiduDriver'))
    disk.accessToken = auth.accessToken
    await this.#change({ baiDuSyncConfig: auth, baiDuUserInfo: await disk.getUserInfo() })
    this.#syncPendingChanges()
  }

  /**
   * Stores the tokens for Aliyun Drive and creates the app's folders there. Returns false if the account has no drive for
   * files.
   */
  async #authorizeAliYun(code: string): Promise<boolean> {
    const { aliYunHost, aliYunClientId, aliYunClientSecret } = this.#keys
    const drive = new AliYunDrive({
      host: aliYunHost,
      clientId: aliYunClientId,
      clientSecret: aliYunClientSecret,
    })
    const auth = await drive.getToken(code)
    drive.accessToken = auth.access_token
    const user = await drive.getUserDriverInfo()
    const driverId = user.backup_drive_id || user.resource_drive_id
    if (!driverId) return false
    const root = await drive.createDir('Calvorin日记', driverId)
    const media = await drive.createDir('Image', driverId, root.file_id)
    const { name: nickname, avatar } = user
    const account = { nickname, avatar, driverId, rootDirId: root.file_id, mediaDirId: media.file_id }
    await this.#change({ aliSyncConfig: AliSyncConfig.of({ ...account, ...aliYunTokensOf(auth) }) })
    return true
  }

  #getRedirectUri(drive: Drive): string {
    return `${this.#keys.returnLink}?method=${returnMethods[drive]}`
  }
}

export const aliYunTokensOf = ({ access_token, refresh_token, expires_in }: AliAuth) => ({
  accessToken: access_token,
  refreshToken: refresh_token,
  expiresIn: (now() + expires_in * 1000) as Instant,
})
