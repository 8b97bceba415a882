import { newScreenshotName } from '#app/device/app_picture_names.ts'
import { saveToAlbum } from '#app/device/save_to_device.ts'
import { shareFile } from '#app/device/share_file.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { Logger } from '#common/logging/logger.ts'
import { S } from '#common/texts/s.ts'
import { captureElement } from './capture_element.ts'
import { untilImagesLoaded } from './until_images_loaded.ts'

const logger = new Logger('DiaryHelper')

/** Turns a part of the page into a picture, to share it or to save it on the device. */
export const DiaryHelper = {
  async saveImageToTempFile(view: HTMLElement): Promise<File> {
    await untilImagesLoaded(view)
    const picture = await captureElement(
      view,
      await FontHelper.addresses(),
      Math.max(3, window.devicePixelRatio),
    )
    return new File([picture], newScreenshotName(), { type: 'image/png' })
  },

  async shareImage(view: HTMLElement): Promise<void> {
    try {
      await shareFile(await withLoadingCover('', () => DiaryHelper.saveImageToTempFile(view)))
    } catch (error) {
      reportFailure(error)
    }
  },

  async saveImageToLocal(view: HTMLElement): Promise<void> {
    try {
      await withLoadingCover('', async () => saveToAlbum(await DiaryHelper.saveImageToTempFile(view)))
      ToastHelper.showToast(S.saveSuccess)
    } catch (error) {
      reportFailure(error)
    }
  },
}

function reportFailure(error: unknown): void {
  logger.warning('shareImage error - ', error)
  ToastHelper.showToast(S.shareImageFailed(localizedErrorText(error)))
}
