import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { copyToAndroidDownloads } from '#app/device/copy_to_android_downloads.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { shareMedia } from '#app/device/share_media.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly path: string
  /** File name under which the file is shared or saved outside of the app. */
  readonly name?: string | undefined
}

/**
 * Sheet with actions for a file that the app can't show itself. It stays open after an action, because the user may want
 * several of them.
 */
export function FileShareSheet({ path, name = fileNameOf(path) }: Props) {
  const open = () => {
    if (copyToAndroidDownloads(mediaUrls.url(path), name)) return
    const [extension = ''] = /\.[^./]+$/.exec(path) ?? []
    core.files
      .openWithSystem(path)
      .catch(() => ToastHelper.showToast(S.openFailedForExtension(extension.toLowerCase())))
  }
  return (
    <>
      <AppSection>
        <AppListTile title={S.share} trailing={false} onTap={() => void shareMedia(path, name)} />
        <AppListTile title={S.open} trailing={false} onTap={open} />
        <AppListTile
          title={S.saveToLocal}
          trailing={false}
          onTap={() => void FileHelper.saveMediaToLocal(path, 'file', name)}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
