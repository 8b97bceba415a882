/*
 * Runs one of three repairs of stored pictures as a job. The names that must stay are collected
 * first and travel to the repair in its context, together with the services from `Parts`.
 */
import { type ImageRepair, imageRepairJobKind } from '#common/jobs/image_repair_job.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { fileNamesInTexts } from '#core/db/media/file_names_in_texts.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { assertNoRunningJob } from '#core/storage/assert_no_running_job.ts'
import { convertHeicPhotos } from './convert_heic_photos.ts'
import { fixExtensions } from './fix_extensions.ts'
import { flattenMediaPaths } from './flatten_media_paths.ts'

interface Parts {
  readonly db: () => AppDb
  readonly dailyCopy: DailyCopy
  readonly files: StoredPathResolver
  readonly heic: HeicJpgDisplayCache
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

const repairs = { folders: flattenMediaPaths, endings: fixExtensions, heic: convertHeicPhotos }

/** See `MediaApi.repair`. */
export function startImagePathOrFormatRepair(
  { jobs, settings, db, ...parts }: Parts,
  repair: ImageRepair,
  unsaved: readonly string[],
): void {
  assertNoRunningJob(jobs)
  // Settings become one JSON text beside the unsaved texts. `repairablePath` returns undefined for
  // a picture whose name is in this set, so it keeps its name.
  const unchangeableNames = fileNamesInTexts([JSON.stringify(settings.snapshot()), ...unsaved])
  // `db()` is called only within the job, so the repair gets the database of that moment.
  jobs.start(imageRepairJobKind, (job) => repairs[repair]({ ...parts, db: db(), unchangeableNames }, job))
}
