import { S } from '#common/texts/s.ts'

/** Error response of Baidu Netdisk. */
export class BaiduError extends Error {
  override readonly name = 'BaiduError'
  readonly errno: number

  /** `message` is the drive's own error message. It is more exact than the app's general text for the error number. */
  constructor(errno: number, message: string) {
    super(message || messageOf(errno))
    this.errno = errno
  }

  /** Whether the error means that the app needs a new access token. */
  get needsNewToken(): boolean {
    return this.errno === -6 || this.errno === 31045
  }

  get isStorageFull(): boolean {
    return this.errno === -10
  }

  get isNameTaken(): boolean {
    return this.errno === -8
  }

  get isRateLimited(): boolean {
    return [6, 20012, 31034].includes(this.errno)
  }
}

function messageOf(errno: number): string {
  const words = (S as Readonly<Record<string, unknown>>)[`baiduError${errno}`]
  return typeof words === 'string' ? words : S.baiduErrorOther(errno)
}
