import { isJsonObject, parsed } from '#common/records/json_members.ts'

/** What the codes of the drive mean; any other one is an error as well. */
const descriptions = {
  QRCodeExpired: '二维码过期',
  'QuotaExhausted.Drive': '容量超限',
  AccessTokenExpired: '授权已过期',
  AccessTokenInvalid: 'access_token 格式不对',
  RefreshTokenExpired: 'refresh_token 过期',
  RefreshTokenInvalid: 'refresh_token 格式不对',
  PermissionDenied: '用户已取消授权,或权限已失效,或 token 无效。需要重新发起授权',
  ForbiddenFileInTheRecycleBin: '回收站文件不允许操作',
  ExceedCapacityForbidden: '用户容量超限,需要扩容或者删除不必要的文件释放空间',
  UserNotAllowedAccessDrive: '用户没有授权应用访问当前drive',
  'NotFound.FileId': '文件找不到',
  TooManyRequests: '被限流',
} as const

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
    const reply = parsed(body)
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
    )
  }

  get chineseDescription(): string {
    return Object.hasOwn(descriptions, this.code) ? descriptions[this.code as Code] : '其他错误'
  }
}
