import type { Job, JobKind } from '#common/jobs/job.ts'
import { S } from '#common/texts/s.ts'
import type { SyncType } from './sync_service_titles.ts'

/** What a sync run does: a whole sync, only the upload or download, or restoring a snapshot that the user has chosen. */
export type SyncAction = 'sync' | 'upload' | 'download' | 'restore'

/** Result of a sync run. */
export interface SyncOutcome {
  readonly action: SyncAction
  readonly type: SyncType
  readonly succeeded: boolean
  /** Result of the sync run as one line for the user, in their language. */
  readonly message: string
  /** Whether the user has started the sync run and waits for its result. Otherwise the app has started it by itself. */
  readonly isStartedByUser: boolean
  /**
   * Whether the user must correct the settings of the sync service before the next run. A dialog with `message` asks for it.
   */
  readonly reconfigure: boolean
}

/**
 * Kind of the background job that runs a sync. Pages learn only from the job whether a sync is running. The steps of the job
 * are the lines of the sync log.
 */
export const syncJobKind: JobKind<SyncOutcome> = { name: 'sync' }

/** Key of the setting that says whether this device has changes that no other device can have yet. */
export const hasUnsyncedChangesKey = 'sync_waiting'

export type SyncStatus = 'idle' | 'needsSync' | 'syncing' | 'success' | 'failure'

/** State of syncing, as the sync button on the home page shows it. */
export interface SyncStateInfo {
  readonly status: SyncStatus
  readonly needSyncing: boolean
  readonly errorMessage?: string
}

export function syncStateOf(job: Job<SyncOutcome> | undefined, needSyncing: boolean): SyncStateInfo {
  if (job?.status === 'running') return { needSyncing, status: 'syncing' }
  const errorMessage = job?.result?.succeeded === false ? job.result.message : job?.reason && S[job.reason]
  if (errorMessage) return { needSyncing, status: 'failure', errorMessage }
  if (needSyncing) return { needSyncing, status: 'needsSync' }
  return { needSyncing, status: job?.status === 'done' ? 'success' : 'idle' }
}
