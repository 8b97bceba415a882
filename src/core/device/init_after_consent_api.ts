export interface InitAfterConsentApi {
  /**
   * Must be called when the user agrees to the privacy notice. Starts what needs this consent, and returns facts about the app
   * and the device. On later starts, the core does this itself.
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
