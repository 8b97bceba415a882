import type { ErrorReason } from '#common/errors/error_reason.ts'
import type { ContentFromOtherApp } from '#common/files/content_from_other_app.ts'
import type { Job } from '#common/jobs/job.ts'
import type { LockState } from '#common/lock/lock_state.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import type { DeviceFacts } from '#core/device/init_after_consent_api.ts'

export interface PageStartApi {
  /**
   * First call of the page after each connection. The page sends facts about its browser, and gets all that it needs before it
   * can draw.
   */
  start(device: PageDevice): SessionStart
  /**
   * Opens the database, or creates a new one. Returns null, or if that fails, the reason and the path of the file. Other calls
   * open the database too, if this wasn't called before.
   */
  openDiary(): Promise<UnopenedDiary | null>
  /** Returns what other apps have shared with the diary. The core keeps it until `forgetShared` is called. */
  shared(): ContentFromOtherApp
  forgetShared(id: string): Promise<void>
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
  /**
   * Text that changes with every build of the app. If an open page gets another one when it reconnects, the page must be loaded
   * again.
   */
  readonly build: string
}
