import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { AlbumChoice } from '#app/navigation/pages.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { LastImageHelper } from '#app/state/media/already_suggested_photos.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { setPlaceholderOf } from '#app/widgets/pictures/diary_image.tsx'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaOfRecording, type RecordInfo } from '#common/records/media/recording_state.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { imagePickerStyles } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import { isSavedByApp } from './app_picture_names.ts'
import { chooseFiles } from './file_chooser.ts'
import { trackMediaAndReportLoss, trackPendingMedia } from './pending_media.ts'
import { PermissionHelper } from './permission_helper.ts'
import { readDurationAndThumbnail } from './read_duration_and_thumbnail.ts'
import { untilRecordingSaved } from './recording/recording.ts'
import { uploadWithProgress } from './upload_progress.tsx'

type MediaRequestKind = 'image' | 'video' | 'audio'

/** Some systems don't know that HEIC photos are images, and would hide them for `image/*` alone. */
const accepted = { image: 'image/*,.heic,.heif', video: 'video/*', audio: 'audio/*' }
const permissions = { image: 'photo', video: 'video', audio: 'audio' } as const

const maxAlbumWait = 700
const maxPhotos = 999
const partInterval = 400
const placeholderSize = 240
/**
 * Number of photos that are shown directly from the chosen files. The browser decodes each of them in full size, so more would
 * block the page.
 */
const maxShownFromFile = 9

/** Called with new media as soon as they are uploaded, so that the first of a hundred photos doesn't wait for the last. */
export type OnMediasAdded = (medias: readonly DiaryMedia[]) => void

export interface AddMediaOptions {
  readonly maxCount?: number
  /**
   * Called with each part of the new media as soon as it is uploaded. Photos from the camera or the app's album page are only
   * in the final result.
   */
  readonly onPart?: OnMediasAdded
}

interface PickOptions extends AddMediaOptions {
  /** Whether photos may become live photos. `askWhichPhotosStayLive` then asks about each photo that contains a video. */
  readonly mayLive?: boolean
}

/**
 * Uploads photos, videos, recordings and other files that the user has chosen. The returned media can be shown at once, and are
 * saved with their entry. The list is empty if nothing was chosen, or if it failed and a toast said why.
 */
export const MediaHelper = {
  async pickMedia(
    kind: MediaRequestKind,
    { maxCount, mayLive = false, onPart }: PickOptions = {},
  ): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkMediaPermission(permissions[kind]))) return []
    const albumChoice = kind === 'image' ? await chooseInAlbum(maxCount) : 'system'
    if (albumChoice === 'camera') return MediaHelper.addImageFromCamera()
    if (albumChoice !== 'system') return MediaHelper.addAlbumPhotos(albumChoice, mayLive)
    const chosen = await chooseFiles({ accept: accepted[kind], multiple: maxCount !== 1 })
    const files = limitFiles(maxCount, chosen)
    const convert = mayLive ? asConfigured : markAsStillPhotos
    return trackMediaAndReportLoss(async () =>
      convert(await uploadMedia(files, (part) => onPart?.(convert(part)))),
    )
  },

  async pickFiles({ maxCount, onPart }: AddMediaOptions = {}): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkStoragePermission())) return []
    const files = limitFiles(maxCount, await chooseFiles({ multiple: maxCount !== 1 }))
    return trackMediaAndReportLoss(() => uploadMedia(files, onPart))
  },

  /** Takes a photo, which is also saved to the device's album. */
  async addImageFromCamera(): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkCameraPermission())) return []
    const photo = await NavigationHelper.takePhoto()
    if (!photo) return []
    return trackMediaAndReportLoss(async () => {
      const medias = await uploadMedia([photo])
      core.files.saveToAlbum(medias.map(({ path }) => path)).catch(BugHelper.report)
      return medias
    })
  },

  /** Copies photos from the device's album and returns them as media. */
  async addAlbumPhotos(paths: readonly string[], mayLive = true): Promise<DiaryMedia[]> {
    if (paths.length === 0) return []
    LastImageHelper.addShownImagePaths(paths.map(fileNameOf))
    return trackMediaAndReportLoss(async () => {
      const medias = await withLoadingCover('', () => core.photos.takePhotos(paths))
      if (medias.length < paths.length) ToastHelper.showToast(S.photoAddFailed)
      return (mayLive ? asConfigured : markAsStillPhotos)(medias)
    })
  },

  /** Returns a recording as media, as soon as its file is complete. */
  addRecording: (recording: RecordInfo): Promise<DiaryMedia[]> =>
    trackPendingMedia(async () => {
      await untilRecordingSaved(recording.path)
      return [mediaOfRecording(recording)]
    }),
}

/**
 * Opens the app's own album page if the user prefers it and the device has an album. Returns "system" if the browser's file
 * dialog is to be used.
 */
async function chooseInAlbum(maxCount = maxPhotos): Promise<AlbumChoice> {
  const { imagePickerStyle } = AppGlobalRef.ref.read(diaryConfigStateProvider)
  if (valueAtOrFirst(imagePickerStyles, imagePickerStyle) === 'system') return 'system'
  // Waits only briefly for the album, because browsers open their file dialog only soon after a tap.
  const photos = await Promise.race([core.photos.getAlbum(), sleep(maxAlbumWait)]).catch(() => undefined)
  // An album that only contains pictures which the app has saved there isn't where the user keeps photos.
  if (!photos || photos.every(({ path }) => isSavedByApp(path))) return 'system'
  return (await NavigationHelper.chooseInAlbum(photos, maxCount)) ?? []
}

/** Marks photos as ordinary ones, so that the user isn't asked whether those with a video are live photos. */
export const markAsStillPhotos = (medias: readonly DiaryMedia[]): DiaryMedia[] =>
  medias.map((media) =>
    media.extraInfo ? withChangedExtraInfo(media, { isPotentialLivePhoto: false }) : media,
  )

const asConfigured = (medias: readonly DiaryMedia[]) =>
  AppGlobalRef.ref.read(diaryConfigStateProvider).useLivePhotoInAndroid
    ? [...medias]
    : markAsStillPhotos(medias)

/** Returns the first `maxCount` of the chosen files. If there are more, a toast says so. */
function limitFiles(maxCount: number | undefined, files: readonly File[]): readonly File[] {
  if (maxCount === undefined || files.length <= maxCount) return files
  ToastHelper.showToast(S.mediaGroupMaxCount)
  return files.slice(0, maxCount)
}

/**
 * Uploads files and returns their media in the same order. Parts of them are reported while the others are still being
 * uploaded.
 */
async function uploadMedia(files: readonly File[], onPart: OnMediasAdded = () => {}): Promise<DiaryMedia[]> {
  const infos = files.map((file) => readDurationAndThumbnail(file.type.split('/')[0], file, file.name))
  const uploaded: ChosenFile[] = []
  const medias: DiaryMedia[] = []
  const reportNextPart = async () => {
    const first = medias.length
    const firstMissing = files.findIndex((_, index) => index >= first && !uploaded[index])
    const part = uploaded.slice(first, firstMissing < 0 ? files.length : firstMissing)
    if (part.length === 0) return
    const partInfos = await Promise.all(infos.slice(first, first + part.length))
    const partWithInfos = part.map((file, index) => ({ ...file, ...partInfos[index] }))
    const next = await retryCall(() => core.media.describe(partWithInfos))
    for (const [index, media] of next.entries())
      showUploaded(media, first + index < maxShownFromFile ? files[first + index] : undefined)
    medias.push(...next)
    onPart(next)
    // Waits before the next part, because each part is rendered and saved, so there must not be too many.
    if (medias.length < files.length) await Promise.race([sleep(partInterval), allUploaded])
  }
  let work = Promise.resolve()
  const allUploaded = uploadWithProgress(files, (file, index) => {
    uploaded[index] = file
    work = work.then(reportNextPart)
    // Prevents a report of an uncaught error. `await work` below throws the same error.
    work.catch(() => {})
  })
  await allUploaded
  await work
  return medias
}

function showUploaded({ path, extraInfo }: DiaryMedia, file: File | undefined): void {
  mediaUrls.showPicked(path, file)
  // Phones embed a small preview in a HEIC file. It is shown until the large picture is ready, which takes seconds.
  if (ImageUtils.isHeicOrHeif(path) && extraInfo?.height)
    setPlaceholderOf(
      path,
      mediaUrls.thumbnailUrl(path, placeholderSize, placeholderSize),
      extraInfo.width / extraInfo.height,
    )
}
