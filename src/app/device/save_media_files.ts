import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { StringExt } from '#common/text/wrap_anywhere.ts'
import { S } from '#common/texts/s.ts'
import type { SaveResult } from '#core/api.ts'
import { FilePickerHelper } from './file_picker_helper.ts'
import { PermissionHelper } from './permission_helper.ts'
import { copyToAlbum, copyToFolder } from './save_to_device.ts'

type Media = Pick<DiaryMedia, 'path' | 'name' | 'mediaType'>

const emptyResult: SaveResult = { saved: [], webLinks: [], missing: [] }

/** Chooses files and folders on the device, and saves the diary's files there. */
export const FileHelper = {
  async pickDirectory(): Promise<string | null> {
    return (await PermissionHelper.checkStoragePermission()) ? FilePickerHelper.pickDir() : null
  },

  async pickFile(): Promise<string | null> {
    return (await PermissionHelper.checkStoragePermission()) ? FilePickerHelper.pickAnyFilePath() : null
  },

  /** Copies one file of the diary into a folder that the user chooses. */
  async saveMediaToLocal(path: string, mediaType: MediaType, name = ''): Promise<void> {
    const folder = await FileHelper.pickDirectory()
    if (!folder) return
    await saveOrToast(async () => {
      const result = await withLoadingCover('', () => copyToFolder(folder, [{ path, name }]))
      const [target] = result.saved
      if (target === undefined) ToastHelper.showToast(notSavedText(result))
      else if (mediaType !== 'video') ToastHelper.showToast(S.savedToPath(StringExt.joinChar(target)))
      else {
        // Doesn't use `copyToAlbum`, which would download another copy to the phone.
        core.files.saveToAlbum([path]).catch(BugHelper.report)
        ToastHelper.showToast(S.saveSuccess)
      }
    })
  },

  /** Copies an archive that the app has created into a folder that the user chooses. */
  async saveArchive(path: string): Promise<void> {
    const folder = await FileHelper.pickDirectory()
    if (!folder) return
    await saveOrToast(async () => {
      const { saved } = await withLoadingCover('', () => copyToFolder(folder, [{ path, name: '' }]))
      ToastHelper.showToast(saved.length > 0 ? S.saveSuccess : S.fileNotFound)
    })
  },

  saveToAlbum(path: string): Promise<boolean> {
    return saveOrToast(async () => {
      const { saved } = await withLoadingCover('', () => copyToAlbum([path]))
      if (saved.length === 0) throw new AppException('Nothing to save', 'errorFileMissing')
      ToastHelper.showToast(S.saveSuccess)
    })
  },

  /** Copies all media of an entry: photos and videos into the album, the others into a folder that the user chooses. */
  async saveMediasToLocal(medias: readonly Media[]): Promise<void> {
    if (medias.length === 0) return
    const isForAlbum = ({ mediaType }: Media) => MediaType.isVisualMedia(mediaType)
    const forAlbum = medias.filter(isForAlbum).map(({ path }) => path)
    const forFolder = medias.filter((media) => !isForAlbum(media)).map(({ path, name }) => ({ path, name }))
    await saveOrToast(async () => {
      const album =
        forAlbum.length > 0 ? await withLoadingCover('', () => copyToAlbum(forAlbum)) : emptyResult
      const inAlbum = countText(album.saved, S.imageVideoSavedToAlbum)
      if (forFolder.length === 0) {
        await NavigationHelper.showGotWarn({ title: inAlbum, content: notSavedText(album) || undefined })
        return
      }
      const folder = await FileHelper.pickDirectory()
      if (!folder) return
      const files = await withLoadingCover('', () => copyToFolder(folder, forFolder))
      const inFolder = countText(files.saved, S.filesSavedToDirectory)
      const content = [inAlbum, inFolder, notSavedText(album, files)].filter(Boolean).join('\n')
      await NavigationHelper.showGotWarn({ content })
    })
  },
}

/** Returns a text for the user that says how many files weren't saved, and why. */
function notSavedText(...results: readonly SaveResult[]): string {
  const webLinks = countText(
    results.flatMap((result) => result.webLinks),
    S.webLinksNotSaved,
  )
  const missing = countText(
    results.flatMap((result) => result.missing),
    S.missingNotSaved,
  )
  return [webLinks, missing].filter(Boolean).join('\n')
}

/** Returns a text with the number of files, or undefined if there are none, so that no message mentions zero files. */
function countText(files: readonly string[], text: (count: number) => string): string | undefined {
  return files.length > 0 ? text(files.length) : undefined
}
