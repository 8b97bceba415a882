import type { SyncFile } from '#common/records/sync/sync_file.ts'
import type { SyncAction } from '#common/records/sync/sync_job.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import type { Millis } from '#common/time/millis.ts'

/**
 * Keeps the diary in step with the person's other devices, through a place that all of them reach.
 *
 * Whether a sync runs, how far it is and how it ended is told by the job `syncJob` alone, and `syncStateOf` makes of it
 * what the button shows. `jobs.cancel(id)` stops it. By itself the core syncs after its start and at the chosen
 * interval, and after `syncIfDue`; it goes by the settings `sync_preference` and `web_dav`.
 */
export interface SyncApi {
  /**
   * Begins what the person asks for, at the place that is on where none is named. Answers null, or in one line what
   * keeps it from beginning.
   */
  start(deed: Exclude<SyncAction, 'restore'>, type?: SyncType): string | null

  /** For moments that suit: somebody has finished writing, or the diary comes to the front or leaves it. */
  syncIfDue(): void

  /** Answers the page of a drive on which the person lets the diary in. They come back from there by themselves. */
  authorize(drive: 'aliYunDriver' | 'baiduDriver'): string

  /** Whether the place answers to its settings, within twenty seconds. */
  checkConfig(type: SyncType): Promise<SyncAnswer>

  /** The snapshots of all devices, newest first. */
  listDbFiles(type: SyncType): Promise<SyncAnswer & { readonly files: readonly SyncFile[] }>

  /** Begins to merge a chosen snapshot into the diary; answers as `start` does. */
  restoreDbFile(type: SyncType, file: SyncFile): string | null

  /** Fetches a picture again that is missing or broken here, by its stored path. */
  repairMedia(path: string, thumbnailPath: string | null): Promise<SyncAnswer>

  /** The log of the latest run. `syncLogged` tells what comes after. */
  log(): SyncLogPiece

  /** The log files of the last runs, newest first. */
  history(): Promise<readonly SyncLogFile[]>

  /** Whether somebody who has written a good deal should be told that none of it is anywhere else. */
  isReminderDue(): boolean
}

export interface SyncAnswer {
  readonly succeeded: boolean
  /** One line for the person, in their language. */
  readonly words: string
}

/** A piece of the log as the person reads it: it follows the first `start` characters, and replaces what is after them. */
export interface SyncLogPiece {
  readonly start: number
  readonly text: string
  /** The latest line, also when it stands in the log file only. */
  readonly newest: string
}

export interface SyncLogFile {
  readonly path: string
  readonly name: string
  readonly size: number
  readonly changed: Millis
}
