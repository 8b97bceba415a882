/** The newest release that the app's maker has announced. */
export interface AppVersionInfo {
  /** Build number, or 0 if it is unknown. */
  readonly version: number
  readonly versionName: string
  /** What is new in the release. */
  readonly detail: string
}
