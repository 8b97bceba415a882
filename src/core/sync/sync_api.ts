import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncAction } from '#common/records/sync/sync_job.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * Syncs the diary with the user's other devices through a location that all of them can reach.
 *
 * The latest job of the kind `syncJobKind` says whether a sync is running, how far it is and how it ended. `syncStateOf`
 * derives the state of the sync button from it. `jobs.cancel(id)` stops a sync. The core also syncs by itself: after its start,
 * at the chosen interval and after `syncIfDue`. Its settings are `sync_preference` and `web_dav`.
 */
export interface SyncApi {
  /**
   * Starts a sync, by default with the first sync location that is switched on. Returns null, or a message that says why it
   * can't start.
   */
  start(action: Exclude<SyncAction, 'restore'>, type?: SyncType): string | null

  /** Syncs if it is due. Called when the user has finished writing, and when the app is hidden or shown again. */
  syncIfDue(): void

  /**
   * Returns the URL of the page on which the user gives the app access to a cloud drive. That page redirects back to the app.
   */
  authorize(drive: 'aliYunDriver' | 'baiduDriver'): string

  /** Checks whether a sync location can be used with its settings. Takes at most 20 seconds. */
  checkConfig(type: SyncType): Promise<SyncAnswer>

  /** Returns the snapshots of all devices at the sync location, newest first. */
  listDbFiles(type: SyncType): Promise<SyncAnswer & { readonly files: readonly SyncFile[] }>

  /** Starts to merge a snapshot that the user has chosen. Returns null, or a message that says why this can't start. */
  restoreDbFile(type: SyncType, file: SyncFile): string | null

  /** Downloads a missing or damaged picture again from a sync location. The paths are those stored in the entry. */
  repairMedia(path: string, thumbnailPath: string | null): Promise<SyncAnswer>

  /** Returns the log of the latest sync. The event `syncLogged` sends all later lines. */
  log(): SyncLogPiece

  /** Returns the log files of the last syncs, newest first. */
  history(): Promise<readonly SyncLogFile[]>

  /** Whether to remind the user that the diary exists only on this device. */
  isReminderDue(): boolean
}

export interface SyncAnswer {
  readonly succeeded: boolean
  /** Result of a sync operation for the user: one line in their language. */
  readonly message: string
}

/**
 * Part of the sync log that the page shows. It follows the first `start` characters of the log and replaces everything after
 * them.
 */
export interface SyncLogPiece {
  readonly start: number
  readonly text: string
  /** The latest line of the sync log, even if it is only in the log file. */
  readonly newest: string
}

export interface SyncLogFile {
  readonly path: string
  readonly name: string
  readonly size: number
  readonly changed: Instant
}
