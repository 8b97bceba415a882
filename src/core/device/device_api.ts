export interface DeviceApi {
  /**
   * Must be called when the user agrees to the privacy notice. Starts what needs this consent and returns the device facts.
   * Later starts of the core do this themselves.
   */
  initPrivacy(): DeviceFacts
}

/**
 * Facts about the app and the device, such as their names and versions. Empty until the user has agreed to the privacy notice.
 */
export interface DeviceFacts {
  readonly appName: string
  readonly packageName: string
  /** Build number of the app. */
  readonly verCode: number
  readonly versionName: string
  readonly deviceModel: string
  readonly deviceBrand: string
  readonly buildDisplay: string
  readonly system: string
}
