/*
 * Connects the export functions to the services of the locator. Both kinds of export start through
 * one shared `ExportJobs`, while counting queries the database directly and starts no job.
 */
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { AppDb } from '#core/db/app_db.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { AllowedMediaResolver } from './allowed_media_resolver.ts'
import { countEntriesToExport } from './entries_to_export.ts'
import type { ExportApi } from './export_api.ts'
import { ExportJobs } from './export_jobs.ts'

export function createExportApi(locator: ServiceLocator): ExportApi {
  // A function, so the database is requested from the locator at each use and not already when the
  // API is created.
  const db = () => locator.get(AppDb)
  const exports = new ExportJobs({
    db,
    jobs: locator.get(Jobs),
    paths: locator.get(PathHelper),
    files: new AllowedMediaResolver(locator.get(DataFolders), locator.get(AllowedPaths)),
    // Gives the path of a JPEG for HEIC and HEIF pictures. Other files keep their own path and
    // never touch the cache.
    jpegOf: async (file) => {
      return ImageUtils.isHeicOrHeif(file) ? locator.get(HeicJpgDisplayCache).resolve(file) : file
    },
  })
  return {
    count: (wanted) => countEntriesToExport(db(), wanted),
    startMarkdown: (wanted) => exports.startMarkdown(wanted),
    startHtml: (wanted) => exports.startHtml(wanted),
  }
}
