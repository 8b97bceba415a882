import { rm, stat } from 'node:fs/promises'
import { basename, isAbsolute, join } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { compressJob } from '#common/jobs/compress_job.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ThisDevice } from '#core/device/this_device.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { NewFileNames } from '#core/files/new_file_names.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { StoredFiles } from '#core/files/stored_files.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { Locator } from '#core/locator.ts'
import { compressLibrary } from '#core/pictures/compress_library.ts'
import { DisplayImages } from '#core/pictures/display_images.ts'
import { ImageCompressHelper } from '#core/pictures/image_compress_helper.ts'
import { DiaryMediaSave } from './diary_media_save.ts'
import { FilmStills } from './film_stills.ts'
import { LivePhotos } from './live_photo/live_photos.ts'
import type { MediaApi } from './media_api.ts'
import { PickedMedias } from './picked_medias.ts'
import { saveAvatar } from './save_avatar.ts'
import { saveHomeBackground } from './save_home_background.ts'

export function createMediaApi(locator: Locator): MediaApi {
  const thisDevice = locator.get(ThisDevice)
  const allowed = locator.get(AllowedPaths)
  const files = locator.get(StoredFiles)
  const paths = locator.get(PathHelper)
  const db = () => locator.get(AppDb)
  const save = new DiaryMediaSave(thisDevice, allowed, locator.get(NewFileNames), db)
  const picked = locator.get(PickedMedias)
  const stills = new FilmStills(thisDevice, files, db)
  const livePhotos = new LivePhotos({ allowed, files, paths })
  return {
    describe: (chosen) => Promise.all(chosen.map((file) => picked.describe(file))),
    prepareImagesForDiarySave: (medias) => {
      return Promise.all(medias.map((media) => picked.prepareImageForDiarySave(media)))
    },
    processAsLivePhoto: (media) => livePhotos.process(media),
    mergeLivePhoto: (media) => livePhotos.merge(media),
    async saveToLocal(media, time) {
      const saved = await save.saveToLocal(media, time)
      const isPhoto = MediaType.isPhoto(media.mediaType)
      if (isPhoto && saved.path !== media.path) locator.get(DisplayImages).expect(saved.path)
      return saved
    },
    async whereIs(path) {
      const found = await files
        .resolve(path)
        .then((file) => stat(file))
        .catch(() => undefined)
      return { path: thisDevice.formatImagePath(path), size: found?.size ?? null }
    },
    repairStills: () => stills.repair(),
    filmsWithoutStill: () => stills.missing(),
    giveStill: (film, still) => stills.give(film, still),
    compressAll() {
      const copies = locator.get(ImageCompressHelper)
      locator.get(Jobs).start(compressJob, (task) => compressLibrary(db(), copies, task))
    },
    saveHomeBackground: async (path) => {
      if (isWebLink(path) || !isAbsolute(path)) return path
      const [source, folder] = await Promise.all([allowed.resolve(path), paths.localHomeBackgroundDir()])
      return `${basename(folder)}/${await saveHomeBackground(source, folder)}`
    },
    saveAvatar: async (path) => {
      const [source, folder] = await Promise.all([allowed.resolve(path), paths.localAvatarPath()])
      return saveAvatar(source, folder)
    },
    async deleteAvatar(path) {
      if (!/^image\/avatar\/[^/\\]+$/.test(path)) return
      // One that can't be deleted is in nobody's way.
      await rm(join(thisDevice.dataRoot, path)).catch(() => {})
    },
  }
}
