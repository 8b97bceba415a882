import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { type Messages, S } from '#common/texts/s.ts'

/** What the codes of the drive mean; any other one is an error as well. */
const descriptions = {
  QRCodeExpired: 'aliYunQrCodeExpired',
  'QuotaExhausted.Drive': 'aliYunQuotaExhausted',
  AccessTokenExpired: 'aliYunAccessTokenExpired',
  AccessTokenInvalid: 'aliYunAccessTokenInvalid',
  RefreshTokenExpired: 'aliYunRefreshTokenExpired',
  RefreshTokenInvalid: 'aliYunRefreshTokenInvalid',
  PermissionDenied: 'aliYunPermissionDenied',
  ForbiddenFileInTheRecycleBin: 'aliYunFileInRecycleBin',
  ExceedCapacityForbidden: 'aliYunCapacityExceeded',
  UserNotAllowedAccessDrive: 'aliYunDriveNotAllowed',
  'NotFound.FileId': 'aliYunFileNotFound',
  TooManyRequests: 'aliYunTooManyRequests',
} as const satisfies Readonly<Record<string, keyof Messages>>

type Code = keyof typeof descriptions

/** Aliyun Drive has refused something, and says why. */
export class ADriveException extends Error {
  override readonly name = 'ADriveException'
  readonly code: string
  readonly requestId: string

  constructor(code: string, message: string, requestId = '') {
    super(message)
    this.code = code
    this.requestId = requestId
  }

  /** Reads the body of a refusal, whatever it is. */
  static fromText(body: string): ADriveException {
    const reply = tryParseJson(body)
    if (!isJsonObject(reply)) return new ADriveException('Unknown', body)
    const [code, message, requestId] = [reply.code, reply.message, reply.requestId].map((value) =>
      String(value ?? ''),
    )
    return new ADriveException(code ?? '', message ?? '', requestId)
  }

  is(...codes: readonly Code[]): boolean {
    return codes.some((code) => code === this.code)
  }

  /** Only the person can let the diary in again. */
  get needsReauthorization(): boolean {
    return this.is(
      'AccessTokenExpired',
      'AccessTokenInvalid',
      'RefreshTokenExpired',
      'RefreshTokenInvalid',
      'PermissionDenied',
      'UserNotAllowedAccessDrive',
    )
  }

  /** For the person. A code that isn't known has at least the drive's own words. */
  get description(): string {
    if (Object.hasOwn(descriptions, this.code)) return S[descriptions[this.code as Code]]
    return this.message || S.aliYunOther
  }
}
