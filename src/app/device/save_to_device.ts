import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { MediaToSave, SaveResult } from '#core/api.ts'
import { copyToAndroidDownloads } from './copy_to_android_downloads.ts'
import { uploadFiles } from './upload.ts'

/** Saves a file created by the page to the album. Returns its path in the album. */
export async function saveToAlbum(file: File): Promise<string> {
  copyToAndroidDownloads(file, file.name)
  const [uploaded] = await uploadFiles([file])
  return core.files.moveToAlbum(uploaded?.path ?? '')
}

/** Copies files of the diary into the album. */
export async function copyToAlbum(paths: readonly string[]): Promise<SaveResult> {
  const result = await core.files.saveToAlbum(paths)
  const files = paths.map((path) => ({ path, name: '' }))
  downloadSavedFiles(files, result)
  return result
}

/** Folders that an Android phone's own apps can read, too. This app only sees them if the phone allows it. */
const sharedFolder = /^\/(sdcard|storage)\//

/** Copies files of the diary into a folder that the user has chosen. */
export async function copyToFolder(folder: string, files: readonly MediaToSave[]): Promise<SaveResult> {
  const result = await core.files.saveMedia(folder, files)
  if (!sharedFolder.test(`${folder}/`)) downloadSavedFiles(files, result)
  return result
}

function downloadSavedFiles(files: readonly MediaToSave[], { webLinks, missing }: SaveResult): void {
  const notSaved = new Set([...webLinks, ...missing])
  for (const { path, name } of files)
    if (!notSaved.has(path)) copyToAndroidDownloads(mediaUrls.url(path), name || fileNameOf(path))
}
