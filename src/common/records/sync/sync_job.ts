import type { Job, JobKind } from '#common/jobs/job.ts'
import { S } from '#common/texts/s.ts'
import { SyncStateInfo } from './sync_state_info.ts'
import type { SyncType } from './sync_type.ts'

/** All of it, or only what goes up, or only what comes down; or one snapshot that the person has chosen. */
export type SyncAction = 'sync' | 'upload' | 'download' | 'restore'

/** How a run ended. */
export interface SyncOutcome {
  readonly deed: SyncAction
  readonly type: SyncType
  readonly succeeded: boolean
  /** One line for the person, in their language. */
  readonly words: string
  /** The person began it and waits for the line; otherwise the diary did, by itself. */
  readonly asked: boolean
  /** The settings of this place have to be mended first: the person is asked to, with the line. */
  readonly reconfigure: boolean
}

/** The one truth about whether a sync runs. Its steps are the lines of the log. */
export const syncJob: JobKind<SyncOutcome> = { name: 'sync' }

/** The setting that says whether something was written which no other device can have yet. */
export const syncWaitingKey = 'sync_waiting'

/** What the sync button shows. */
export function syncStateOf(job: Job<SyncOutcome> | undefined, needSyncing: boolean): SyncStateInfo {
  if (job?.status === 'running') return SyncStateInfo.of({ needSyncing, status: 'syncing' })
  const errorMessage = job?.result?.succeeded === false ? job.result.words : job?.reason && S[job.reason]
  if (errorMessage) return SyncStateInfo.of({ needSyncing, status: 'failure', errorMessage })
  if (needSyncing) return SyncStateInfo.of({ needSyncing, status: 'needsSync' })
  return SyncStateInfo.of({ status: job?.status === 'done' ? 'success' : 'idle' })
}
