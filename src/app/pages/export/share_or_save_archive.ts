import { core } from '#app/bridge/core.ts'
import { PlatformHelper } from '#app/device/is_ios_or_harmony_os.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { shareMedia } from '#app/device/share_media.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import { S } from '#common/texts/s.ts'

/** Offers to share or save an export archive. An old archive may be missing, because a later export can delete it. */
export async function shareOrSaveArchive(path: string, title = S.exportSuccess): Promise<void> {
  if ((await core.media.locate(path)).size === null) return ToastHelper.showToast(S.fileNotFound)
  const share = { title: S.share, run: () => shareMedia(path) }
  const save = { title: S.saveAs, run: () => FileHelper.saveArchive(path) }
  await showActionSheet({
    title,
    sections: [PlatformHelper.isIOSOrOhos(navigator) ? [share] : [share, save]],
    pageName: '/ExportSuccessPage',
  })
}
