import { md5Of } from './md5.ts'

/** What sets one device's ids apart from another's. */
export interface IdSource {
  readonly deviceModel: string
  readonly versionName: string
  readonly verCode: number
}

export const IdHelper = {
  /** The same source, number and prefix always give the same id, so that importing a file again adds nothing. */
  uniqueId({ deviceModel, versionName, verCode }: IdSource, number: number, prefix = ''): string {
    return md5Of(`${deviceModel}${versionName}${verCode}${prefix}${number}`)
  },
}
