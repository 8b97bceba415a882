/** The newest release of the app that its publisher has announced. */
export interface AppVersionInfo {
  /** Build number of the release, or 0 if it is unknown. */
  readonly version: number
  readonly versionName: string
  /** Text that says what is new in the release. */
  readonly detail: string
}
