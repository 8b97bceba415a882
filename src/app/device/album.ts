import { core } from '#app/bridge/core.ts'
import { uploadFiles } from './upload.ts'

/** Puts a file that the page has made into the album, and answers where it lies there. */
export async function saveToAlbum(file: File): Promise<string> {
  const paths = (await uploadFiles([file])).map(({ path }) => path)
  const [path = ''] = (await core.files.saveToAlbum(paths)).saved
  return path
}
