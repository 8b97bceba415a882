import { md5Of } from './md5.ts'

/** Device model and app version. They make the ids that this device creates differ from those of other devices. */
interface IdSource {
  readonly deviceModel: string
  readonly versionName: string
  readonly verCode: number
}

export const IdHelper = {
  /**
   * Returns an id that is always the same for the same device, app version, number and prefix. So importing a file a second
   * time adds nothing.
   */
  uniqueId({ deviceModel, versionName, verCode }: IdSource, number: number, prefix = ''): string {
    return md5Of(`${deviceModel}${versionName}${verCode}${prefix}${number}`)
  },
}
