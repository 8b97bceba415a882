import { core } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { nameOf } from '#common/files/name_of.ts'
import type { SaveResult } from '#core/api.ts'
import { handToPhone } from './hand_to_phone.ts'
import { uploadFiles } from './upload.ts'

/** Puts a file that the page has made into the album, and answers where it lies there. */
export async function saveToAlbum(file: File): Promise<string> {
  handToPhone(file, file.name)
  const [sent] = await uploadFiles([file])
  return core.files.moveToAlbum(sent?.path ?? '')
}

/** Copies files of the diary into the album. */
export async function copyToAlbum(paths: readonly string[]): Promise<SaveResult> {
  const result = await core.files.saveToAlbum(paths)
  const left = new Set([...result.webLinks, ...result.missing])
  for (const path of paths) if (!left.has(path)) handToPhone(media.url(path), nameOf(path))
  return result
}
