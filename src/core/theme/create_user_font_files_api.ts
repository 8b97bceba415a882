import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { copyAtomically } from '#core/files/atomic_files.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import type { UserFontFilesApi } from './user_font_files_api.ts'

export function createUserFontFilesApi(locator: ServiceLocator): UserFontFilesApi {
  const allowed = locator.get(AllowedPaths)
  const paths = locator.get(PathHelper)
  return {
    async find(fileName) {
      // The font's name may come from a theme that another user has made, and could be a path to another folder.
      const path = await paths.fontPath(safeFileName(fileName))
      return existsSync(path) ? path : null
    },
    async add(picked) {
      const source = await allowed.resolve(picked)
      const fileName = safeFileName(source)
      // An added font must not have the name of a built-in font or of a system font.
      const name = FontInfo.isFileFont(FontInfo.ofFile(fileName)) ? fileName : `Font ${fileName}`
      await copyAtomically(source, await paths.fontPath(name))
      return name
    },
    async remove(fileName) {
      await rm(await paths.fontPath(safeFileName(fileName)), { force: true })
    },
  }
}
