import { DownloadSimpleIcon } from '@phosphor-icons/react/DownloadSimple'
import { FileHelper } from '#app/device/save_media_files.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const saveEntryFiles: CardAction = {
  icon: DownloadSimpleIcon,
  title: () => S.saveFile,
  subtitle: () => S.saveFileDesc,
  isAvailable: ({ diary }) => diary.medias.length > 0,
  run: ({ diary }) => FileHelper.saveMediasToLocal(diary.medias),
}
