import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { normalizeFileName } from '#core/db/media/file_names_in_texts.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'

/** Services and data that all repairs of pictures use. */
export interface RepairContext {
  readonly db: AppDb
  readonly dailyCopy: DailyCopy
  readonly files: StoredPathResolver
  readonly heic: HeicJpgDisplayCache
  /**
   * File names that occur in settings and unsaved texts. A repair can't change these texts, so it must not rename the pictures.
   */
  readonly unchangeableNames: ReadonlySet<string>
}

/** Returns the stored path of a picture with "/" between the folders, or undefined if a repair must not rename the picture. */
export function repairablePath({ unchangeableNames }: RepairContext, path: string): string | undefined {
  const stored = path.replaceAll('\\', '/')
  if (stored === '' || isWebLink(stored) || ImageUtils.isAssetImage(stored)) return undefined
  return unchangeableNames.has(normalizeFileName(fileNameOf(stored))) ? undefined : stored
}
