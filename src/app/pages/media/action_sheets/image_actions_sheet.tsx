import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { shareMedia } from '#app/device/share_media.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { CalendarImageCoverHelper } from '#app/state/calendar/set_day_cover.ts'
import { reSyncImage } from '#app/state/sync/start_sync.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { formatSize } from '#common/files/format_size.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { StringExt } from '#common/text/wrap_anywhere.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { StoredFile } from '#core/api.ts'

/** Sheet with actions for one picture, and details of its file. */
export function ShareImageView({ media }: { readonly media: DiaryMedia }) {
  const { layer } = useLayer()
  // For a live photo, the sheet shows the details of its video file, because the video is more easily lost than the picture.
  const path = (media.mediaType === 'livePhoto' && media.thumbnailPath) || media.path
  const isLink = isWebLink(path)
  const day = useDayOf(media)
  const file = useStoredFile(path)
  const row = (title: string, action: () => Promise<unknown>) => (
    <AppListTile
      title={title}
      trailing={false}
      onTap={async () => {
        if ((await action()) !== false) layers.close(layer)
      }}
    />
  )
  return (
    <>
      <AppSection>
        {row(S.shareImage, () => withFile(media, shareMedia))}
        {isLink && row(S.shareImageLink, () => ClipboardHelper.copy(path))}
        {row(S.saveImage, () => withFile(media, FileHelper.saveToAlbum))}
      </AppSection>
      {day !== undefined && (
        <AppSection>
          {row(S.setAsCover(TimeHelper.formatYMD(day)), () => CalendarImageCoverHelper.setCover(media, day))}
        </AppSection>
      )}
      {!isLink && (
        <AppSection>
          <AppListTile
            title={S.repairHiddenImage}
            subtitle={S.repairHiddenImageDesc}
            trailing={false}
            onTap={() => void reSyncImage(media.path, media.thumbnailPath)}
          />
        </AppSection>
      )}
      <AppSection>
        <AppListTile title={S.fileInfo} subtitle={file && describeFile(file)} trailing={false} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}

/**
 * Runs `action` with the picture's file. Returns false if that failed, for example because a picture on the web can't be
 * downloaded.
 */
async function withFile(media: DiaryMedia, action: (file: string) => Promise<unknown>): Promise<boolean> {
  const file = isWebLink(media.path) ? await downloadPicture(media.path) : await pathToShare(media)
  if (file !== undefined) return (await action(file)) !== false
  ToastHelper.showToast(S.imageDownloadFailed)
  return false
}

function downloadPicture(link: string): Promise<string | undefined> {
  return withLoadingCover('', () => core.links.downloadPicture(link)).catch(() => undefined)
}

/**
 * Returns the path of the file to share. The picture and the video of a live photo are merged into one file again. If one of
 * them is missing, the other is used.
 */
async function pathToShare(media: DiaryMedia): Promise<string> {
  const { path, thumbnailPath, mediaType } = media
  if (mediaType !== 'livePhoto' || !thumbnailPath) return path
  const merged = await withLoadingCover('', () => core.media.mergeLivePhoto(media))
  if (merged !== null) return merged
  return (await core.media.locate(thumbnailPath)).size === null ? path : thumbnailPath
}

function describeFile({ path, size }: StoredFile): string {
  if (isWebLink(path)) return S.networkLinkPath(path)
  const shown = StringExt.joinChar(path)
  return size === null ? S.fileMissingAndPath(shown) : S.fileSizeAndPath(formatSize(size), shown)
}

function useStoredFile(path: string): StoredFile | undefined {
  const [file, setFile] = useState<StoredFile>()
  useEffect(() => void core.media.locate(path).then(setFile), [path])
  return file
}

/** Returns the date of the entry to which the picture belongs. */
function useDayOf({ diary }: DiaryMedia): CalendarDay | undefined {
  const [day, setDay] = useState<CalendarDay>()
  useEffect(() => {
    if (diary) void core.diaryPieceDao.queryDiaryById(diary).then((entry) => setDay(entry?.date))
  }, [diary])
  return day
}
