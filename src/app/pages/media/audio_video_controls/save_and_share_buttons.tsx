import { DownloadSimpleIcon } from '@phosphor-icons/react/DownloadSimple'
import { ExportIcon } from '@phosphor-icons/react/Export'
import { FileHelper } from '#app/device/save_media_files.ts'
import { shareMedia } from '#app/device/share_media.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { isWebLink } from '#common/files/is_web_link.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly media: DiaryMedia
  readonly kind: 'audio' | 'video'
}

/** Buttons to save and share a video or audio file. Media on the web can't be saved, because there is no local file. */
export function SaveAndShareButtons({ media, kind }: Props) {
  const { path } = media
  const name = DiaryMedia.fileName(media)
  return (
    <>
      {!isWebLink(path) && (
        <IconButton label={S.saveToLocal} onTap={() => void FileHelper.saveMediaToLocal(path, kind, name)}>
          <DownloadSimpleIcon size={22} />
        </IconButton>
      )}
      <IconButton label={S.share} onTap={() => void shareMedia(path, name)}>
        <ExportIcon size={22} />
      </IconButton>
    </>
  )
}
