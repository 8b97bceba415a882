import { FolderIcon } from '@phosphor-icons/react/Folder'
import { MediaHelper } from '#app/device/media_helper.ts'
import { S } from '#common/texts/s.ts'
import { mediaButton } from './media_button.ts'

export const fileButton = mediaButton({
  id: 'file',
  icon: FolderIcon,
  label: () => S.file,
  texts: () => [S.file, S.fileMixed],
  pick: (limit) => MediaHelper.pickFiles(limit),
})
