export interface DeviceApi {
  /** Starts what may run only after that, and answers the facts that it has read. Later starts do it by themselves. */
  initPrivacy(): DeviceFacts
}

/** What the diary knows of itself and its device: nothing until the person has agreed to the privacy notice. */
export interface DeviceFacts {
  readonly appName: string
  readonly packageName: string
  /** The build number. */
  readonly verCode: number
  readonly versionName: string
  readonly deviceModel: string
  readonly deviceBrand: string
  readonly buildDisplay: string
  readonly system: string
}
