/*
 * Connects the media functions that the page calls with the services of the locator. A picked file
 * is first described, which leaves it where it is, and then stored by `saveToLocal`, which also
 * hands a new photo on to the converter or to the preparation of display files. Repairs and
 * compression get the job service and work on photos that are already stored. The services come
 * from the locator, so the converter that is filled here is the same one that the core resumes at
 * its start.
 */
import { rm, stat } from 'node:fs/promises'
import { basename, isAbsolute, join } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { compressedCopiesJobKind } from '#common/jobs/compressed_copies_job.ts'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { AppDb } from '#core/db/app_db.ts'
import { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { NewFileNames } from '#core/files/new_file_names.ts'
import { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { ImageCompressHelper } from '#core/pictures/compressed_copy_cache.ts'
import { createMissingCompressedCopies } from '#core/pictures/create_missing_compressed_copies.ts'
import { DisplayFileResolver } from '#core/pictures/display_file_resolver.ts'
import { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { ChosenMediaRecordFactory } from './chosen_media_record_factory.ts'
import { mergeLivePhoto, splitLivePhoto } from './live_photo/split_and_merge.ts'
import type { MediaApi } from './media_api.ts'
import { MediaSaver } from './media_saver.ts'
import { NewPhotoConverter } from './new_photo_converter.ts'
import { startImagePathOrFormatRepair } from './repair/start_image_path_or_format_repair.ts'
import { VideoThumbnailRepair } from './repair/video_thumbnail_repair.ts'
import { saveAvatar } from './save_avatar.ts'
import { saveHomeBackground } from './save_home_background.ts'

export function createMediaApi(locator: ServiceLocator): MediaApi {
  const folders = locator.get(DataFolders)
  const allowed = locator.get(AllowedPaths)
  const files = locator.get(StoredPathResolver)
  const paths = locator.get(PathHelper)
  // A function, not the database itself: each call asks the locator again, so no helper holds on
  // to a database that the locator has since forgotten.
  const db = () => locator.get(AppDb)
  const save = new MediaSaver(folders, allowed, locator.get(NewFileNames), db)
  const picked = locator.get(ChosenMediaRecordFactory)
  const thumbnails = new VideoThumbnailRepair(folders, files, db)
  const livePhotoParts = { allowed, files, paths }
  const repairOptions = {
    db,
    dailyCopy: locator.get(DailyCopy),
    files,
    heic: locator.get(HeicJpgDisplayCache),
    jobs: locator.get(Jobs),
    settings: locator.get(KeyValueStore),
  }
  /** Returns a file that every browser can show: for a HEIC photo its JPEG, otherwise the file itself. */
  const findDisplayable = async (path: string) => {
    const file = await allowed.resolve(path)
    return ImageUtils.isHeicOrHeif(file) ? locator.get(HeicJpgDisplayCache).resolve(file) : file
  }
  return {
    // The records keep the order of the chosen files. If one file is refused, the whole call
    // rejects.
    describe: (chosen) => Promise.all(chosen.map((file) => picked.describe(file))),
    processAsLivePhoto: (media) => splitLivePhoto(livePhotoParts, media),
    mergeLivePhoto: (media) => mergeLivePhoto(livePhotoParts, media),
    async saveToLocal(media, time) {
      const saved = await save.saveToLocal(media, time)
      const isUndecided = media.extraInfo?.isPotentialLivePhoto
      // An unchanged path means that no new file was stored, so there is nothing to convert or
      // prepare.
      if (saved.path === media.path) return saved
      // A photo that may still turn out to be a live photo isn't queued for conversion; like the
      // other kinds of photo, it only gets its display file prepared. Nothing here waits for the
      // converter, so the returned record still names the unconverted file.
      if (media.mediaType === 'image' && !isUndecided) locator.get(NewPhotoConverter).add(saved.path)
      else if (MediaType.isPhoto(media.mediaType)) locator.get(DisplayFileResolver).prepare(saved.path)
      return saved
    },
    // Doesn't reject if the file is missing or its path can't be resolved: the size is then
    // `null`. An empty file gives 0.
    async locate(path) {
      const found = await files
        .resolve(path)
        .then((file) => stat(file))
        .catch(() => undefined)
      return { path: folders.formatImagePath(path), size: found?.size ?? null }
    },
    repairThumbnails: () => thumbnails.repair(),
    videosWithoutThumbnail: () => thumbnails.findMissing(),
    storeThumbnail: (video, thumbnail) => thumbnails.store(video, thumbnail),
    repair: (repair, unsaved) => startImagePathOrFormatRepair(repairOptions, repair, unsaved),
    // Returns as soon as the job is started, not when the copies are finished.
    compressAll() {
      const copies = locator.get(ImageCompressHelper)
      locator
        .get(Jobs)
        .start(compressedCopiesJobKind, (job) => createMissingCompressedCopies(db(), copies, job))
    },
    saveHomeBackground: async (path) => {
      // Web links and relative paths are returned as they are. The result of an earlier call is
      // relative too, so saving the same background again makes no second copy.
      if (isWebLink(path) || !isAbsolute(path)) return path
      const [source, folder] = await Promise.all([findDisplayable(path), paths.localHomeBackgroundDir()])
      return `${basename(folder)}/${await saveHomeBackground(source, folder)}`
    },
    // Returns the bare file name, whereas `deleteAvatar` expects it with `image/avatar/` in front.
    saveAvatar: async (path) => {
      const [source, folder] = await Promise.all([findDisplayable(path), paths.localAvatarPath()])
      return saveAvatar(source, folder)
    },
    async deleteAvatar(path) {
      // Accepts just one name directly below `image/avatar/`: `image/avatar/me.png` is deleted,
      // while `image/avatar/old/me.png` or a web link is ignored.
      if (!/^image\/avatar\/[^/\\]+$/.test(path)) return
      // An avatar that can't be deleted does no harm.
      await rm(join(folders.dataRoot, path)).catch(() => {})
    },
  }
}
