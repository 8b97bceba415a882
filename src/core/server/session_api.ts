import type { ErrorReason } from '#common/errors/error_reason.ts'
import type { SharedContent } from '#common/files/shared_content.ts'
import type { Job } from '#common/jobs/job.ts'
import type { LockState } from '#common/lock/lock_state.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import type { DeviceFacts } from '#core/device/device_api.ts'

export interface SessionApi {
  /** The page's first call on every connection: it tells of its device and gets what it must know before it draws. */
  start(device: PageDevice): SessionStart
  /**
   * Opens the database, as the first call that needs it does too; a new diary is created here. Answers why it can't be
   * opened and where it lies, else null.
   */
  openDiary(): Promise<UnopenedDiary | null>
  /** What other programs have shared with the diary. It waits until it is said to be kept. */
  shared(): SharedContent
  forgetShared(id: number): void
  /** What pages at the diary's earlier address had kept, by the names in the browser's storage. */
  moved(): Promise<Readonly<Record<string, string>>>
  forgetMoved(names: readonly string[]): Promise<void>
}

export interface UnopenedDiary {
  readonly reason: ErrorReason
  readonly file: string
}

interface PageDevice {
  readonly timeZone: string
  /** As the browser names it: en-GB. */
  readonly language: string
  /** That of a page which was let in before. */
  readonly pass?: string
}

interface SessionStart {
  readonly lock: LockState
  /** Only a page that finds the diary open gets one. A locked one has no settings but those that the lock is drawn with. */
  readonly pass: string | null
  /** The folder of this diary. The page names it when it connects again. */
  readonly diary: string
  readonly facts: DeviceFacts
  readonly settings: Readonly<Record<string, SettingValue>>
  readonly jobs: readonly Job[]
  /** How far the diary's clock runs ahead of the machine's. */
  readonly clockOffset: number
  /** Changes with every build, so that a page of an older build can renew itself. */
  readonly build: string
}
