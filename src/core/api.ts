import type { Job } from '#common/jobs/job.ts'
import type { LocalNetworkStatus } from '#common/records/nearby/local_network_status.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import type { DiaryCommentDao } from './db/comments/comment_dao_api.ts'
import type { DiaryPieceDao } from './db/entries/entry_dao_api.ts'
import type { DiaryMediaDao } from './db/media/media_dao_api.ts'
import type { DiaryTagDao } from './db/tags/tag_dao_api.ts'
import type { DiaryTagRelDao } from './db/tags/tag_rel_dao_api.ts'
import type { DiaryTemplateDao } from './db/templates/template_dao_api.ts'
import type { DiaryThemeDao } from './db/themes/theme_dao_api.ts'
import type { InitAfterConsentApi } from './device/init_after_consent_api.ts'
import type { PhotosApi } from './device_photos/photos_api.ts'
import type { ErrorsApi } from './errors/errors_api.ts'
import type { ExportApi } from './export/export_api.ts'
import type { ImportApi } from './import/import_api.ts'
import type { JobCancellationApi } from './jobs/job_cancellation_api.ts'
import type { LinkPreviewsApi } from './links/link_previews_api.ts'
import type { LockApi } from './lock/lock_api.ts'
import type { MediaApi } from './media/media_api.ts'
import type { NearbyApi } from './nearby/nearby_api.ts'
import type { AddressLookupApi } from './places/address_lookup_api.ts'
import type { VomoNetwork } from './publisher_servers/vomo_network_api.ts'
import type { RecordingsApi } from './recordings/recordings_api.ts'
import type { FilesApi } from './save_to_device/files_api.ts'
import type { PageStartApi } from './server/page_start_api.ts'
import type { SettingsApi } from './settings/settings_api.ts'
import type { StorageApi } from './storage/storage_api.ts'
import type { SyncApi, SyncLogPiece } from './sync/sync_api.ts'
import type { UserFontFilesApi } from './theme/user_font_files_api.ts'

export type { DeviceFacts } from './device/init_after_consent_api.ts'
export type { UnlockResult } from './lock/lock_api.ts'
export type { StoredFile } from './media/media_api.ts'
export type { MediaToSave, SaveResult } from './save_to_device/files_api.ts'
export type { UnopenedDiary } from './server/page_start_api.ts'

/**
 * Everything that the page can call in the core. Arguments and results are plain JSON values. The interface of each service is
 * in its own folder and imports only types of `src/common`.
 */
export interface Api {
  readonly session: PageStartApi
  readonly lock: LockApi
  readonly settings: SettingsApi
  readonly errors: ErrorsApi
  readonly files: FilesApi
  readonly device: InitAfterConsentApi
  readonly import: ImportApi
  readonly export: ExportApi
  readonly jobs: JobCancellationApi
  readonly media: MediaApi
  readonly recordings: RecordingsApi
  readonly links: LinkPreviewsApi
  readonly photos: PhotosApi
  readonly places: AddressLookupApi
  readonly fonts: UserFontFilesApi
  readonly storage: StorageApi
  readonly sync: SyncApi
  readonly nearby: NearbyApi
  readonly vomoNetwork: VomoNetwork
  readonly diaryPieceDao: DiaryPieceDao
  readonly diaryMediaDao: DiaryMediaDao
  readonly diaryCommentDao: DiaryCommentDao
  readonly diaryTagDao: DiaryTagDao
  readonly diaryTagRelDao: DiaryTagRelDao
  readonly diaryTemplateDao: DiaryTemplateDao
  readonly diaryThemeDao: DiaryThemeDao
}

/** Events that the core sends to the page. */
export interface CoreEvents {
  /** The core has changed a setting. If the value is null, the setting was removed. */
  settingChanged: { readonly key: string; readonly value: SettingValue | null }
  /** Rows of the database were written, by the page's calls or by the core itself. */
  dataChanged: DataChange
  /** A media file has arrived from another device. `name` is its file name. */
  mediaArrived: { readonly name: string }
  jobChanged: Job
  syncLogged: SyncLogPiece
  importLogged: SyncLogPiece
  nearbyChanged: LocalNetworkStatus
}
