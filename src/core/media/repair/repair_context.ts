import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { normalizeFileName } from '#core/db/media/file_names_in.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { StoredFiles } from '#core/files/stored_files.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'

/** What the repairs work on. */
export interface RepairContext {
  readonly db: AppDb
  readonly dailyCopy: DailyCopy
  readonly files: StoredFiles
  readonly heic: HeicJpgDisplayCache
  /** Names that settings and unsaved texts have. Nobody could change them there, so these pictures keep theirs. */
  readonly written: ReadonlySet<string>
}

/** The path of a picture that a repair may rename, as this version writes it. */
export function repairable({ written }: RepairContext, path: string): string | undefined {
  const stored = path.replaceAll('\\', '/')
  if (stored === '' || isWebLink(stored) || ImageUtils.isAssetImage(stored)) return undefined
  return written.has(normalizeFileName(fileNameOf(stored))) ? undefined : stored
}
