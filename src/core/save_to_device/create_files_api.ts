/*
 * Connects the file functions of the page with the core: folder listing, copying to a folder or
 * the album, and opening in the default program. Stored paths are resolved before a file is
 * opened, while copying is left to `MediaCopier`.
 */
import { rm } from 'node:fs/promises'
import { homedir } from 'node:os'
import { dirname } from 'node:path'
import { AppException } from '#common/errors/error_with_reason.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { FileOpenHelper } from '#core/files/open_in_default_app.ts'
import { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import type { FilesApi } from './files_api.ts'
import { listFolders } from './list_folders.ts'
import { MediaCopier } from './media_copier.ts'

export function createFilesApi(locator: ServiceLocator): FilesApi {
  const saver = locator.get(MediaCopier)
  const files = locator.get(StoredPathResolver)
  const paths = locator.get(PathHelper)
  return {
    listFolders: async (path = homedir()) => {
      const own = [paths.localCacheDir(), paths.appCachePath(), paths.appSupportPath(), paths.appTmpPath()]
      return listFolders(path, await Promise.all(own))
    },
    saveMedia: (folder, media) => saver.saveMedia(folder, media),
    saveToAlbum: (paths) => saver.saveToAlbum(paths),
    async moveToAlbum(path) {
      try {
        const { saved } = await saver.saveToAlbum([path])
        // `saveToAlbum` reports a missing file in its result, so an empty `saved` has to be turned
        // into an error here.
        if (saved[0] === undefined) throw new AppException('Nothing to save', 'errorFileMissing')
        return saved[0]
      } finally {
        // Runs after a failure too. It deletes the whole folder around the file, so the `isPicked`
        // check must stay: without it, the folder of any given path would go.
        if (paths.isPicked(path)) await rm(dirname(path), { recursive: true, force: true })
      }
    },
    async openWithSystem(path) {
      if (path === '') return
      await FileOpenHelper.openAttachment(await files.resolve(path))
    },
  }
}
