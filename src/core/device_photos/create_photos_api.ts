/*
 * Lists the photos of the album and copies chosen ones for the diary. One reader serves all three
 * methods, so they share what it already knows of the album. `takePhotos` lets it drop foreign
 * paths before any file is copied.
 */
import { copyFile, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { ChosenMediaRecordFactory } from '#core/media/chosen_media_record_factory.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { PhotoLibraryReader } from './photo_library_reader.ts'
import type { PhotosApi } from './photos_api.ts'

export function createPhotosApi(locator: ServiceLocator): PhotosApi {
  const library = locator.get(PhotoLibraryReader)
  const copyPhoto = async (path: string) => {
    const name = basename(path)
    const copy = join(await locator.get(PathHelper).freshPickedDir(), name)
    await copyFile(path, copy)
    // Asks the original, because the copy has a modification time of its own.
    const { size, mtimeMs } = await stat(path)
    return locator
      .get(ChosenMediaRecordFactory)
      .describe({ path: copy, name, size, lastModified: Math.floor(mtimeMs) })
  }
  return {
    getLatestPhotos: () => library.latest(),
    getAlbum: () => library.all(),
    async takePhotos(paths) {
      const albumPaths = await library.onlyAlbumPhotos(paths)
      // A failed copy becomes undefined and is filtered out below; otherwise it would make the
      // whole call fail.
      const taken = await Promise.all(albumPaths.map((path) => copyPhoto(path).catch(() => undefined)))
      return taken.filter((media) => media !== undefined)
    },
  }
}
