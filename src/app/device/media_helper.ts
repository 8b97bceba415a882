import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { AlbumChoice } from '#app/navigation/pages.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { LastImageHelper } from '#app/state/media/last_image_helper.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { setPlaceholderImage } from '#app/widgets/pictures/diary_image.tsx'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { type RecordInfo, recordedMedia } from '#common/records/media/record_info.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { imagePickerStyles } from '#common/records/preferences/diary_config.ts'
import { valueAt } from '#common/records/value_at.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import { chooseFiles } from './file_chooser.ts'
import { isMadeByDiary } from './made_by_diary.ts'
import { trackPendingMedia, trackPendingMediaOfPage } from './pending_media.ts'
import { PermissionHelper } from './permission_helper.ts'
import { readMediaInfo } from './read_media_info.ts'
import { untilRecordingSaved } from './recording/recording.ts'
import { uploadWithProgress } from './upload_progress.tsx'

export type MediaRequestKind = 'image' | 'video' | 'audio'

/** Systems that don't know HEIC photos would hide them. */
const accepted = { image: 'image/*,.heic,.heif', video: 'video/*', audio: 'audio/*' }
const permissions = { image: 'photo', video: 'video', audio: 'audio' } as const

const aMoment = 700
const most = 999
const untilNextPart = 400
const glimpseSide = 240
/** The browser decodes each whole, however small it is drawn: more of them would hold up the page. */
const mostAtOnce = 9

/** Hears of media as soon as they are here: of a hundred photos none waits for the last. */
export type OnMediasAdded = (medias: readonly DiaryMedia[]) => void

export interface Limit {
  readonly maxCount?: number
  /** It may hear nothing, where all come at once: then they are in the answer alone. */
  readonly onPart?: OnMediasAdded
}

interface PickOptions extends Limit {
  /** Where a photo can move: `askForLivePhotos` asks of each that carries a film whether it shall. */
  readonly mayLive?: boolean
}

/**
 * Takes photos, films, recordings and other files in, as media that can be shown at once and are saved with their
 * entry. An empty list means that the person chose nothing.
 */
export const MediaHelper = {
  async pickMedia(
    kind: MediaRequestKind,
    { maxCount, mayLive = false, onPart }: PickOptions = {},
  ): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkMediaPermission(permissions[kind]))) return []
    const inAlbum = kind === 'image' ? await chooseInAlbum(maxCount) : 'system'
    if (inAlbum === 'camera') return MediaHelper.addImageFromCamera()
    if (inAlbum !== 'system') return MediaHelper.takeAlbumPhotos(inAlbum, mayLive)
    const chosen = await chooseFiles({ accept: accepted[kind], multiple: maxCount !== 1 })
    const files = upTo(maxCount, chosen)
    const asWanted = mayLive ? ifWanted : asOrdinaryPhotos
    return trackPendingMediaOfPage(async () =>
      asWanted(await takeIn(files, (part) => onPart?.(asWanted(part)))),
    )
  },

  async pickFiles({ maxCount, onPart }: Limit = {}): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkStoragePermission())) return []
    const files = upTo(maxCount, await chooseFiles({ multiple: maxCount !== 1 }))
    return trackPendingMediaOfPage(() => takeIn(files, onPart))
  },

  /** One photo, which the device's album gets too. */
  async addImageFromCamera(): Promise<DiaryMedia[]> {
    if (!(await PermissionHelper.checkCameraPermission())) return []
    const photo = await NavigationHelper.takePhoto()
    if (!photo) return []
    return trackPendingMediaOfPage(async () => {
      const medias = await takeIn([photo])
      core.files.saveToAlbum(medias.map(({ path }) => path)).catch(BugHelper.report)
      return medias
    })
  },

  /** Photos of the album. */
  async takeAlbumPhotos(paths: readonly string[], mayLive = true): Promise<DiaryMedia[]> {
    if (paths.length === 0) return []
    LastImageHelper.addShownImagePaths(paths.map(fileNameOf))
    return trackPendingMediaOfPage(async () => {
      const medias = await withLoading('', () => core.photos.takePhotos(paths))
      if (medias.length < paths.length) ToastHelper.showToast(S.photoAddFailed)
      return (mayLive ? ifWanted : asOrdinaryPhotos)(medias)
    })
  },

  /** A recording, as soon as all of it is in its file. */
  takeRecording: (recording: RecordInfo): Promise<DiaryMedia[]> =>
    trackPendingMedia(async () => {
      await untilRecordingSaved(recording.path)
      return [recordedMedia(recording)]
    }),
}

/** The diary's own page, where the person wants it and the device has an album; else it is the browser's turn. */
async function chooseInAlbum(maxCount = most): Promise<AlbumChoice> {
  const { imagePickerStyle } = AppGlobalRef.ref.read(diaryConfigStateProvider)
  if (valueAt(imagePickerStyles, imagePickerStyle) === 'system') return 'system'
  // A browser opens its chooser only soon after a tap.
  const photos = await Promise.race([core.photos.getAlbum(), sleep(aMoment)]).catch(() => undefined)
  // Where nothing lies but what the diary has put there itself, nobody keeps photos.
  if (!photos || photos.every(({ path }) => isMadeByDiary(path))) return 'system'
  return (await NavigationHelper.chooseInAlbum(photos, maxCount)) ?? []
}

/** For photos that stay ordinary ones: nobody asks whether those with a film shall move. */
export const asOrdinaryPhotos = (medias: readonly DiaryMedia[]): DiaryMedia[] =>
  medias.map((media) => (media.extraInfo ? withExtra(media, { isPotentialLivePhoto: false }) : media))

const ifWanted = (medias: readonly DiaryMedia[]) =>
  AppGlobalRef.ref.read(diaryConfigStateProvider).useLivePhotoInAndroid
    ? [...medias]
    : asOrdinaryPhotos(medias)

/** The first ones, where they are more than there is room for. */
function upTo(maxCount: number | undefined, files: readonly File[]): readonly File[] {
  if (maxCount === undefined || files.length <= maxCount) return files
  ToastHelper.showToast(S.mediaGroupMaxCount)
  return files.slice(0, maxCount)
}

/** Those that are here are handed over while the others are still on their way, and all keep their order. */
async function takeIn(files: readonly File[], onPart: OnMediasAdded = () => {}): Promise<DiaryMedia[]> {
  const facts = files.map((file) => readMediaInfo(file.type.split('/')[0], file, file.name))
  const arrived: ChosenFile[] = []
  const medias: DiaryMedia[] = []
  const describe = async () => {
    const first = medias.length
    const gap = files.findIndex((_, index) => index >= first && !arrived[index])
    const part = arrived.slice(first, gap < 0 ? files.length : gap)
    if (part.length === 0) return
    const known = await Promise.all(facts.slice(first, first + part.length))
    const whole = part.map((file, index) => ({ ...file, ...known[index] }))
    const next = await retryCall(() => core.media.describe(whole))
    for (const [index, media] of next.entries())
      showAtOnce(media, first + index < mostAtOnce ? files[first + index] : undefined)
    medias.push(...next)
    onPart(next)
    // Each part draws the page anew, and is saved.
    if (medias.length < files.length) await Promise.race([sleep(untilNextPart), allHere])
  }
  let work = Promise.resolve()
  const allHere = uploadWithProgress(files, (file, index) => {
    arrived[index] = file
    work = work.then(describe)
    // It is told below.
    work.catch(() => {})
  })
  await allHere
  await work
  return medias
}

function showAtOnce({ path, extraInfo }: DiaryMedia, file: File | undefined): void {
  media.showPicked(path, file)
  // Phones put a small picture into it, and the large one takes seconds.
  if (ImageUtils.isHeicOrHeif(path) && extraInfo?.height)
    setPlaceholderImage(
      path,
      media.stillUrl(path, glimpseSide, glimpseSide),
      extraInfo.width / extraInfo.height,
    )
}
