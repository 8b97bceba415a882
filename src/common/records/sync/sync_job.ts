import type { Job, JobKind } from '#common/jobs/job.ts'
import { S } from '#common/texts/s.ts'
import type { SyncType } from './sync_type.ts'

/** A whole sync, only its upload or download, or restoring a snapshot that the user has chosen. */
export type SyncAction = 'sync' | 'upload' | 'download' | 'restore'

/** Result of a sync run. */
export interface SyncOutcome {
  readonly action: SyncAction
  readonly type: SyncType
  readonly succeeded: boolean
  /** Result of the run as one line for the user, in their language. */
  readonly message: string
  /** Whether the user has started the run and waits for its result. Otherwise the app has started it by itself. */
  readonly isStartedByUser: boolean
  /** Whether the user must correct the settings of the service first. A dialog with `message` asks for it. */
  readonly reconfigure: boolean
}

/** The job of a sync run. Pages learn only from it whether a sync is running. Its steps are the lines of the sync log. */
export const syncJob: JobKind<SyncOutcome> = { name: 'sync' }

/** Key of the setting that says whether there are changes that no other device can have yet. */
export const unsyncedChangesKey = 'sync_waiting'

export type SyncStatus = 'idle' | 'needsSync' | 'syncing' | 'success' | 'failure'

/** What the sync button on the home page shows. */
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
