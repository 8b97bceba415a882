import { chooseFiles } from './file_chooser.ts'
import { pickFolder } from './folder_picker.tsx'
import type { PickedFile } from './picked_file.ts'
import { uploadWithProgress } from './upload_progress.tsx'

/** Files of every type, by the browser's own chooser, and folders by ours. */
export const FilePickerHelper = {
  pickDir: (): Promise<string | null> => pickFolder(),

  async pickFile(): Promise<PickedFile | null> {
    const [file = null] = await FilePickerHelper.pickFiles(false)
    return file
  },

  async pickAnyFilePath(): Promise<string | null> {
    return (await FilePickerHelper.pickFile())?.path ?? null
  },

  /** Empty when the person chose nothing. */
  async pickFiles(multiple = true): Promise<PickedFile[]> {
    return uploadWithProgress(await chooseFiles({ multiple }))
  },
}
