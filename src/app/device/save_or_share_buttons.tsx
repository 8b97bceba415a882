import { DownloadSimpleIcon } from '@phosphor-icons/react/DownloadSimple'
import { ExportIcon } from '@phosphor-icons/react/Export'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import { DiaryHelper } from './screenshot/save_or_share_element_as_picture.ts'

/** Saves or shares a part of the page as a picture. */
export type ImageExport = (view: HTMLElement) => Promise<void>

interface Props {
  readonly size?: number
  readonly onChosen: (way: ImageExport) => void
}

/** Two buttons: one saves the picture to the album, the other one shares it. */
export function SaveOrShareButtons({ size = 22, onChosen }: Props) {
  return (
    <>
      <IconButton label={S.save} onTap={() => onChosen(DiaryHelper.saveImageToLocal)}>
        <DownloadSimpleIcon size={size} />
      </IconButton>
      <IconButton label={S.share} onTap={() => onChosen(DiaryHelper.shareImage)}>
        <ExportIcon size={size} />
      </IconButton>
    </>
  )
}
