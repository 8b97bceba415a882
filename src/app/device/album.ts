import { core } from '#app/bridge/core.ts'
import { uploadFiles } from './upload.ts'

/** Puts a file that the page has made into the album, and answers where it lies there. */
export async function saveToAlbum(file: File): Promise<string> {
  const [sent] = await uploadFiles([file])
  return core.files.moveToAlbum(sent?.path ?? '')
}
