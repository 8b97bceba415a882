import { S } from '#common/texts/s.ts'

/** Baidu Netdisk has refused something, by a number. */
export class BaiduError extends Error {
  override readonly name = 'BaiduError'
  readonly errno: number

  /** What the drive says itself is better than what its number means in general. */
  constructor(errno: number, said: string) {
    super(said || wordsOf(errno))
    this.errno = errno
  }

  /** The diary has to come in anew. */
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
