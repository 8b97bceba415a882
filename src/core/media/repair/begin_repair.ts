/*
 * Starts one of three repairs as a background job. The names found in the settings and in the
 * unsaved texts are collected first and handed to the chosen repair as `written`, together with
 * the database and the remaining parts.
 */
import { type Repair, repairJob } from '#common/jobs/repair_job.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { namesIn } from '#core/db/media/names_in.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { StoredFiles } from '#core/files/stored_files.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { ifNobodyWorks } from '#core/storage/if_nobody_works.ts'
import { dropFolders } from './drop_folders.ts'
import { heicToJpeg } from './heic_to_jpeg.ts'
import { mendEndings } from './mend_endings.ts'

interface Parts {
  readonly db: () => AppDb
  readonly dailyCopy: DailyCopy
  readonly files: StoredFiles
  readonly heic: HeicJpgDisplayCache
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

/**
 * The keys are the values of `Repair`, which pick the function to run.
 */
const works = { folders: dropFolders, endings: mendEndings, heic: heicToJpeg }

/** Begins with a repair of all the diary's pictures: `repairJob`. `unsaved` are the texts that the page keeps. */
export function beginRepair(
  { jobs, settings, db, ...parts }: Parts,
  repair: Repair,
  unsaved: readonly string[],
): void {
  ifNobodyWorks(jobs)
  // Collected once, before the job starts, so texts that change afterwards aren't considered.
  const written = namesIn([JSON.stringify(settings.snapshot()), ...unsaved])
  // `db` is called inside the job's callback, not while the job is being set up.
  jobs.start(repairJob, (task) => works[repair]({ ...parts, db: db(), written }, task))
}
