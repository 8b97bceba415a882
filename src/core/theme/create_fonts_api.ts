import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { FontInfo } from '#common/records/themes/font_preference.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { copyAtomically } from '#core/files/atomic_files.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { Locator } from '#core/locator.ts'
import type { FontsApi } from './fonts_api.ts'

export function createFontsApi(locator: Locator): FontsApi {
  const allowed = locator.get(AllowedPaths)
  const paths = locator.get(PathHelper)
  return {
    async find(fileName) {
      // Themes name their fonts, and themes come from anywhere.
      const path = await paths.fontPath(safeFileName(fileName))
      return existsSync(path) ? path : null
    },
    async add(picked) {
      const source = await allowed.resolve(picked)
      const called = safeFileName(source)
      // Nothing that somebody brings passes for the diary's own letters, or for the device's.
      const name = FontInfo.isFileFont(FontInfo.ofFile(called)) ? called : `Font ${called}`
      await copyAtomically(source, await paths.fontPath(name))
      return name
    },
    async remove(fileName) {
      await rm(await paths.fontPath(safeFileName(fileName)), { force: true })
    },
  }
}
