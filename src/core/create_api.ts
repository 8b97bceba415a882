/*
 * Assembles the object through which the page calls the core. The services are built at once and
 * share one locator, while the DAOs are getters that ask this locator for the database when they
 * are read. Creating the object therefore leaves the database closed, and the first access to a
 * DAO opens it.
 */
import type { Api } from './api.ts'
import { AppDb } from './db/app_db.ts'
import { createInitAfterConsentApi } from './device/create_init_after_consent_api.ts'
import { createPhotosApi } from './device_photos/create_photos_api.ts'
import { createErrorsApi } from './errors/create_errors_api.ts'
import { createExportApi } from './export/create_export_api.ts'
import { createImportApi } from './import/create_import_api.ts'
import { Jobs } from './jobs/jobs.ts'
import { createLinkPreviewsApi } from './links/create_link_previews_api.ts'
import { createLockApi } from './lock/create_lock_api.ts'
import { createMediaApi } from './media/create_media_api.ts'
import { createNearbyApi } from './nearby/create_nearby_api.ts'
import { createAddressLookupApi } from './places/create_address_lookup_api.ts'
import { createAccountAndMarketApi } from './publisher_servers/create_account_and_market_api.ts'
import { createRecordingsApi } from './recordings/create_recordings_api.ts'
import { createFilesApi } from './save_to_device/create_files_api.ts'
import { createPageStartApi } from './server/create_page_start_api.ts'
import type { ServiceLocator } from './service_locator.ts'
import { createSettingsApi } from './settings/create_settings_api.ts'
import { createStorageApi } from './storage/create_storage_api.ts'
import { createSyncApi } from './sync/create_sync_api.ts'
import { createUserFontFilesApi } from './theme/create_user_font_files_api.ts'

/** Returns everything that the page can call in this core. */
export function createApi(locator: ServiceLocator, build: string): Api {
  /** The database isn't opened before a call needs it, so that the page appears sooner. */
  const db = () => locator.get(AppDb)
  // The factories run right here, at the start. One that fetched `AppDb` while it runs, and not
  // later within a call, would open the database at once and undo the delay.
  return {
    session: createPageStartApi(locator, build),
    lock: createLockApi(locator),
    settings: createSettingsApi(locator),
    errors: createErrorsApi(locator),
    files: createFilesApi(locator),
    device: createInitAfterConsentApi(locator),
    import: createImportApi(locator),
    export: createExportApi(locator),
    jobs: { cancel: (id) => locator.get(Jobs).cancel(id) },
    media: createMediaApi(locator),
    recordings: createRecordingsApi(locator),
    links: createLinkPreviewsApi(locator),
    photos: createPhotosApi(locator),
    places: createAddressLookupApi(locator),
    fonts: createUserFontFilesApi(locator),
    storage: createStorageApi(locator),
    sync: createSyncApi(locator),
    nearby: createNearbyApi(locator),
    vomoNetwork: createAccountAndMarketApi(locator),
    // The DAOs are getters because the database can be replaced: after damage the locator forgets
    // its `AppDb`, and the next lookup opens the repaired file. A DAO stored as a plain value
    // would still belong to the closed database. Copying this object with a spread would run all
    // the getters and open the database.
    get diaryPieceDao() {
      return db().diaryPieceDao
    },
    get diaryMediaDao() {
      return db().diaryMediaDao
    },
    get diaryCommentDao() {
      return db().diaryCommentDao
    },
    get diaryTagDao() {
      return db().diaryTagDao
    },
    get diaryTagRelDao() {
      return db().diaryTagRelDao
    },
    get diaryTemplateDao() {
      return db().diaryTemplateDao
    },
    get diaryThemeDao() {
      return db().diaryThemeDao
    },
  }
}
