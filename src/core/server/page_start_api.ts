import type { ErrorReason } from '#common/errors/error_reason.ts'
import type { ContentFromOtherApp } from '#common/files/content_from_other_app.ts'
import type { Job } from '#common/jobs/job.ts'
import type { LockState } from '#common/lock/lock_state.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import type { DeviceFacts } from '#core/device/device_api.ts'

export interface PageStartApi {
  /**
   * First call of the page after each connection. It sends facts about its device, and gets all that it needs before it can
   * draw.
   */
  start(device: PageDevice): SessionStart
  /**
   * Opens the database, or creates a new one. Returns null, or the reason and the path if it can't be opened. Other calls open
   * the database too, if this wasn't called before.
   */
  openDiary(): Promise<UnopenedDiary | null>
  /** Returns what other apps have shared with the diary. It is kept until `forgetShared` is called. */
  shared(): ContentFromOtherApp
  forgetShared(id: number): void
}

export interface UnopenedDiary {
  readonly reason: ErrorReason
  readonly file: string
}

interface PageDevice {
  readonly timeZone: string
  /** Language tag from the browser, such as en-GB. */
  readonly language: string
  /** Pass from an earlier connection, in which the page was unlocked. */
  readonly pass?: string
}

interface SessionStart {
  readonly lock: LockState
  /**
   * Pass with which the page can reconnect without unlocking again. It is null while the diary is locked. `settings` then
   * contains only what the lock screen needs.
   */
  readonly pass: string | null
  /** Folder of this diary. The page sends it when it reconnects, because another diary may have the port by then. */
  readonly diary: string
  readonly facts: DeviceFacts
  readonly settings: Readonly<Record<string, SettingValue>>
  readonly jobs: readonly Job[]
  /** Difference in ms between the diary's clock and the computer's clock. */
  readonly clockOffset: number
  /** Changes with every build. A page of an older build reloads itself. */
  readonly build: string
}
