import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import type { Instant } from '#common/time/instant.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import type { CachedRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import type { DiarySyncLocalDataController } from '#core/sync/this_device_data.ts'

/** Data and services that all steps of one sync operation use. */
export interface SyncRunContext extends JobContext {
  readonly config: SyncConfig
  /** Type of the sync location, as the settings name it. */
  readonly type: SyncType
  readonly start: Instant
  readonly local: DiarySyncLocalDataController
  readonly remote: CachedRemoteDataController
  readonly log: SyncLog
  /** Whether the app has started the sync by itself, not the user. */
  readonly isAutomatic: boolean
}
