import { basename, join } from 'node:path'
import { copyInto } from '#core/files/media_exporter.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { isCopyOf } from './is_copy_of.ts'

/**
 * Keeps a picked picture under its own name, and answers that. Phones call every picture the same: where another one
 * has the name already, it gets one like it.
 */
export async function saveHomeBackground(source: string, folder: string): Promise<string> {
  const name = safeFileName(basename(source))
  if (await isCopyOf(source, join(folder, name))) return name
  return basename(await copyInto(folder, name, source))
}
