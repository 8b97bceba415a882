import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { type Messages, S } from '#common/texts/s.ts'

/** Keys of the app's messages for error codes of Aliyun Drive. The drive has other error codes too. */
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

/** Error response of Aliyun Drive. */
export class ADriveException extends Error {
  override readonly name = 'ADriveException'
  readonly code: string
  readonly requestId: string

  constructor(code: string, message: string, requestId = '') {
    super(message)
    this.code = code
    this.requestId = requestId
  }

  /** Parses the body of an error response of Aliyun Drive. The body may be no JSON. */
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

  /** Whether the error means that the user must authorize the app again. */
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

  /** Error message for the user. For an unknown error code, this is the drive's own message. */
  get description(): string {
    if (Object.hasOwn(descriptions, this.code)) return S[descriptions[this.code as Code]]
    return this.message || S.aliYunOther
  }
}
