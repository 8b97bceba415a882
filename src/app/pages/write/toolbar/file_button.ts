/*
 * Sets up the toolbar button for files of other kinds, with the shared media button doing the
 * work.
 */
import { FolderIcon } from '@phosphor-icons/react/Folder'
import { MediaHelper } from '#app/device/media_helper.ts'
import { S } from '#common/texts/s.ts'
import { createMediaButton } from './create_media_button.ts'

export const fileButton = createMediaButton({
  id: 'file',
  icon: FolderIcon,
  label: () => S.file,
  texts: () => [S.file, S.fileMixed],
  pick: (limit) => MediaHelper.pickFiles(limit),
})
