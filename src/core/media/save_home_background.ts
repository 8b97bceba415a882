import { basename, join } from 'node:path'
import { copyIntoFolder } from '#core/files/copy_into_folder.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { isCopyOf } from './is_copy_of.ts'

/**
 * Stores a picked picture as the background of the home page and returns its file name. Phones give all picked pictures the
 * same name, so a number is added if a different picture has it already.
 */
export async function saveHomeBackground(source: string, folder: string): Promise<string> {
  const name = safeFileName(basename(source))
  if (await isCopyOf(source, join(folder, name))) return name
  return basename(await copyIntoFolder(folder, name, source))
}
