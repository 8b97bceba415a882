import { createWriteStream } from 'node:fs'
import { rm } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'

/**
 * Stores an uploaded or shared file in the folder for picked files. If the transfer is interrupted, deletes the partial file.
 */
export async function receiveFile(
  paths: PathHelper,
  content: NodeJS.ReadableStream,
  name: string,
): Promise<{ path: string; size: number }> {
  const path = join(await paths.freshPickedDir(), safeFileName(name))
  const file = createWriteStream(path)
  try {
    await pipeline(content, file)
  } catch (error) {
    await rm(dirname(path), { recursive: true, force: true })
    throw error
  }
  return { path, size: file.bytesWritten }
}
