import { core } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { SavedMedia, SaveResult } from '#core/api.ts'
import { downloadToPhone } from './download_to_phone.ts'
import { uploadFiles } from './upload.ts'

/** Puts a file that the page has made into the album, and answers where it lies there. */
export async function saveToAlbum(file: File): Promise<string> {
  downloadToPhone(file, file.name)
  const [sent] = await uploadFiles([file])
  return core.files.moveToAlbum(sent?.path ?? '')
}

/** Copies files of the diary into the album. */
export async function copyToAlbum(paths: readonly string[]): Promise<SaveResult> {
  const result = await core.files.saveToAlbum(paths)
  const files = paths.map((path) => ({ path, name: '' }))
  handOver(files, result)
  return result
}

/** Where a phone's own programs look, if it lets the diary in there. */
const ofPhone = /^\/(sdcard|storage)\//

/** Copies files of the diary into a folder of the person's choice. */
export async function copyToFolder(folder: string, files: readonly SavedMedia[]): Promise<SaveResult> {
  const result = await core.files.saveMedia(folder, files)
  if (!ofPhone.test(`${folder}/`)) handOver(files, result)
  return result
}

function handOver(files: readonly SavedMedia[], { webLinks, missing }: SaveResult): void {
  const left = new Set([...webLinks, ...missing])
  for (const { path, name } of files)
    if (!left.has(path)) downloadToPhone(media.url(path), name || fileNameOf(path))
}
