import type { ChosenFile } from '#common/files/chosen_file.ts'
import { chooseFiles } from './file_chooser.ts'
import { pickFolder } from './folder_picker.tsx'
import { uploadWithProgress } from './upload_progress.tsx'

/** Lets the user choose files in the browser's file dialog, and folders in the app's own. */
export const FilePickerHelper = {
  pickDir: (): Promise<string | null> => pickFolder(),

  async pickFile(): Promise<ChosenFile | null> {
    const [file = null] = await FilePickerHelper.pickFiles(false)
    return file
  },

  async pickAnyFilePath(): Promise<string | null> {
    return (await FilePickerHelper.pickFile())?.path ?? null
  },

  /** Lets the user choose files. Returns an empty list if the user chooses nothing. */
  async pickFiles(multiple = true): Promise<ChosenFile[]> {
    return uploadWithProgress(await chooseFiles({ multiple }))
  },
}
