import { ImageUtils } from '#common/pictures/image_utils.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ThisDevice } from '#core/device/this_device.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { Locator } from '#core/locator.ts'
import { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import { countEntriesToExport } from './entries_to_export.ts'
import type { ExportApi } from './export_api.ts'
import { ExportableFiles } from './exportable_files.ts'
import { Exporter } from './exporter.ts'

export function createExportApi(locator: Locator): ExportApi {
  const db = () => locator.get(AppDb)
  const exporter = new Exporter({
    db,
    jobs: locator.get(Jobs),
    paths: locator.get(PathHelper),
    files: new ExportableFiles(locator.get(ThisDevice), locator.get(AllowedPaths)),
    jpegOf: async (file) => {
      return ImageUtils.isHeicOrHeif(file) ? locator.get(HeicJpgDisplayCache).resolve(file) : file
    },
  })
  return {
    count: (wanted) => countEntriesToExport(db(), wanted),
    startMarkdown: (wanted) => exporter.startMarkdown(wanted),
    startHtml: (wanted) => exporter.startHtml(wanted),
  }
}
