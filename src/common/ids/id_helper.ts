import { md5Of } from './md5.ts'

/** Values of the device and app version that make its ids differ from those of other devices. */
interface IdSource {
  readonly deviceModel: string
  readonly versionName: string
  readonly verCode: number
}

export const IdHelper = {
  /** Returns the same id for the same source, number and prefix, so that importing a file again adds nothing. */
  uniqueId({ deviceModel, versionName, verCode }: IdSource, number: number, prefix = ''): string {
    return md5Of(`${deviceModel}${versionName}${verCode}${prefix}${number}`)
  },
}
