import { S } from '#common/texts/s.ts'

/** Error response of Baidu Netdisk. */
export class BaiduError extends Error {
  override readonly name = 'BaiduError'
  readonly errno: number

  /** `said` is the drive's own message. It is more exact than the general text for the error number. */
  constructor(errno: number, said: string) {
    super(said || wordsOf(errno))
    this.errno = errno
  }

  /** Whether the app needs a new access token. */
  get isAboutToken(): boolean {
    return this.errno === -6 || this.errno === 31045
  }

  get isAboutSpace(): boolean {
    return this.errno === -10
  }

  get isExisting(): boolean {
    return this.errno === -8
  }

  get isAboutHaste(): boolean {
    return [6, 20012, 31034].includes(this.errno)
  }
}

function wordsOf(errno: number): string {
  const words = (S as Readonly<Record<string, unknown>>)[`baiduError${errno}`]
  return typeof words === 'string' ? words : S.baiduErrorOther(errno)
}
