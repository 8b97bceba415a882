import { md5Of } from '#common/ids/md5.ts'
import { now } from '#common/time/clock.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import type { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import type { ErrorLog } from '#core/errors/error_log.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'

const settingKey = 'kDidV2'

type Event =
  | 'use-v1-token-no-v2'
  | 'reuse-v1-memory'
  | 'empty-email'
  | 'reuse-v2'
  | 'v2-email-mismatch'
  | 'generate-v2'
  | 'clear'

type AuthEvent = `${'login-v2' | 'register' | 'user-info'}-${'start' | 'end'}`

/**
 * Id by which the servers distinguish the devices of an account. It stays the same until the user signs out. Accounts from the
 * first app versions have another kind of id (V1) and keep it until then.
 */
export class DeviceId {
  /** Last device id of the old kind (V1). */
  #v1Id = ''
  readonly #settings: KeyValueStore
  readonly #thisDevice: Pick<ThisDeviceFacts, 'deviceModel'>
  readonly #errorLog: ErrorLog

  constructor(settings: KeyValueStore, thisDevice: Pick<ThisDeviceFacts, 'deviceModel'>, errorLog: ErrorLog) {
    this.#settings = settings
    this.#thisDevice = thisDevice
    this.#errorLog = errorLog
    const isSignedIn = () => (settings.record('user')?.token ?? '') !== ''
    let wasSignedIn = isSignedIn()
    settings.onChanged((key) => {
      if (key !== 'user') return
      if (wasSignedIn && !isSignedIn()) this.clearDid()
      wasSignedIn = isSignedIn()
    })
  }

  /**
   * Returns the device id, or an empty text if no email address is known. During a sign-in, `email` is the address that was
   * typed.
   */
  getDid(email?: string): string {
    const stored = this.#stored
    if (this.#user.token === '' || stored !== undefined) return this.#getDidV2(email, stored)
    const did = this.#getDidV1(email)
    this.#trace('use-v1-token-no-v2', did, email)
    return did
  }

  clearDid(): void {
    this.#trace('clear', this.#v1Id)
    this.#settings.put(settingKey, '')
    this.#v1Id = ''
  }

  /** Logs a sign-in, a registration or a request for the account's data. */
  traceAuth(event: AuthEvent, did: string, email?: string, answer?: { readonly code: number }): void {
    const [code = null, succeeded = null] = answer ? [answer.code, answer.code === 200] : []
    this.#errorLog.log(
      `auth-trace event=${event} ${this.#describeAccount(email)} did=${shortDid(did)} responseCode=${code} responseSuccess=${succeeded}`,
    )
  }

  /** Logs that a server has refused the session of the signed-in user. */
  traceRefusal(url: string, did: string, status: number): void {
    this.#errorLog.log(
      `auth-failure-trace status=${status} url=${url.replace(/\?.*/s, '')} ${this.#describeAccount()} did=${shortDid(did)}`,
    )
  }

  #getDidV1(typedEmail?: string): string {
    if (this.#v1Id !== '' && typedEmail === undefined) {
      this.#trace('reuse-v1-memory', this.#v1Id)
      return this.#v1Id
    }
    const email = typedEmail ?? this.#user.email
    const did = md5Of(email + this.#thisDevice.deviceModel)
    if (email !== '') this.#v1Id = did
    return did
  }

  #getDidV2(typedEmail: string | undefined, stored: string | undefined): string {
    const email = typedEmail ?? this.#user.email
    if (email === '') {
      this.#trace('empty-email', '', email)
      return ''
    }
    if (stored?.startsWith(`${email}_`)) {
      const did = stored.slice(email.length + 1)
      this.#trace('reuse-v2', did, email)
      return did
    }
    if (stored !== undefined) this.#trace('v2-email-mismatch', '', email)
    const did = md5Of(email + this.#thisDevice.deviceModel + formatLocalTimestamp(now()))
    this.#settings.put(settingKey, `${email}_${did}`)
    this.#trace('generate-v2', did, email)
    return did
  }

  get #user() {
    return this.#settings.record('user') ?? { email: '', token: '' }
  }

  get #stored(): string | undefined {
    const stored = this.#settings.get(settingKey)
    return typeof stored === 'string' ? stored : undefined
  }

  /**
   * Logs how the device id was chosen. This helps to find out why a user is signed out again and again. The log must contain
   * nothing that allows anybody to sign in.
   */
  #trace(event: Event, did: string, email?: string): void {
    this.#errorLog.log(
      `did-trace event=${event} ${this.#describeAccount(email)} did=${shortDid(did)} memoryDid=${shortDid(this.#v1Id)} storedV2=${shortStored(this.#stored)}`,
    )
  }

  #describeAccount(email = this.#user.email): string {
    const hasToken = this.#user.token !== ''
    return `email=${maskEmail(email)} hasToken=${hasToken} deviceName=${this.#thisDevice.deviceModel}`
  }
}

/** Hides most of an email address, for example "a***@example.org". */
function maskEmail(email: string): string {
  const text = email.trim()
  if (text === '') return '<empty>'
  const at = text.indexOf('@')
  return `${at >= 2 ? text[0] : ''}***${at < 0 ? '' : text.slice(at)}`
}

function shortDid(did: string): string {
  if (did === '') return '<empty>'
  return did.length <= 8 ? did : `${did.slice(0, 8)}...`
}

function shortStored(stored = ''): string {
  if (stored === '') return '<empty>'
  const end = stored.lastIndexOf('_')
  if (end < 0) return `<invalid:${stored.length}>`
  return `${maskEmail(stored.slice(0, end))}_${shortDid(stored.slice(end + 1))}`
}
