import type { ChosenFile } from '#common/files/chosen_file.ts'
import { chooseFiles } from './file_chooser.ts'
import { uploadWithProgress } from './upload_progress.tsx'

/** Photos and videos, by the browser's own chooser; a phone offers its camera there too. */
export const ImagePickerHelper = {
  async pickImage(): Promise<ChosenFile | null> {
    const [image = null] = await uploadWithProgress(await chooseFiles({ accept: 'image/*' }))
    return image
  },

  async pickMedias(): Promise<ChosenFile[]> {
    return uploadWithProgress(await chooseFiles({ accept: 'image/*,video/*', multiple: true }))
  },
}
