import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { ImageUtils } from '#common/pictures/image_path_checks.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { normalizeFileName } from '#core/db/media/file_names_in_texts.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'

/** What all repairs of pictures need. */
export interface RepairContext {
  readonly db: AppDb
  readonly dailyCopy: DailyCopy
  readonly files: StoredPathResolver
  readonly heic: HeicJpgDisplayCache
  /**
   * File names that occur in settings and unsaved texts. They can't be changed there, so these pictures must not be renamed.
   */
  readonly unchangeableNames: ReadonlySet<string>
}

/** Returns the path of a picture in its current form, or undefined if a repair must not rename it. */
export function repairablePath({ unchangeableNames }: RepairContext, path: string): string | undefined {
  const stored = path.replaceAll('\\', '/')
  if (stored === '' || isWebLink(stored) || ImageUtils.isAssetImage(stored)) return undefined
  return unchangeableNames.has(normalizeFileName(fileNameOf(stored))) ? undefined : stored
}
