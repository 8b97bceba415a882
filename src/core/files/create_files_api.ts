/*
 * Builds the files API as a thin layer: services are fetched from the locator once, and the
 * returned methods forward to them.
 */
import { homedir } from 'node:os'
import { AppHelper } from '#core/device/app_helper.ts'
import type { Locator } from '#core/locator.ts'
import { AllowedPaths } from './allowed_paths.ts'
import { FileOpenHelper } from './file_open_helper.ts'
import type { FilesApi } from './files_api.ts'
import { listFolders } from './list_folders.ts'
import { MediaSaver } from './media_saver.ts'

export function createFilesApi(locator: Locator): FilesApi {
  const saver = locator.get(MediaSaver)
  const appHelper = locator.get(AppHelper)
  const allowed = locator.get(AllowedPaths)
  return {
    listFolders: (path = homedir()) => listFolders(path),
    saveMedia: (folder, media) => saver.saveMedia(folder, media),
    saveToAlbum: (paths) => saver.saveToAlbum(paths),
    async openWithSystem(path) {
      if (path === '') return
      // The order matters: `resolve` refuses paths that aren't absolute, so a stored path is
      // completed first. A refused path throws before anything is opened.
      await FileOpenHelper.openAttachment(await allowed.resolve(appHelper.formatImagePath(path)))
    },
  }
}
