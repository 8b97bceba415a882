import type { ChosenFile } from '#common/files/chosen_file.ts'
import { chooseFiles } from './file_chooser.ts'
import { pickFolder } from './folder_picker.tsx'
import { uploadWithProgress } from './upload_progress.tsx'

/** Files of every type, by the browser's own chooser, and folders by ours. */
export const FilePickerHelper = {
  pickDir: (): Promise<string | null> => pickFolder(),

  async pickFile(): Promise<ChosenFile | null> {
    const [file = null] = await FilePickerHelper.pickFiles(false)
    return file
  },

  async pickAnyFilePath(): Promise<string | null> {
    return (await FilePickerHelper.pickFile())?.path ?? null
  },

  /** Empty when the person chose nothing. */
  async pickFiles(multiple = true): Promise<ChosenFile[]> {
    return uploadWithProgress(await chooseFiles({ multiple }))
  },
}
