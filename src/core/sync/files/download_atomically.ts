import { mkdir, stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { fileDigest } from '#core/media/is_copy_of.ts'
import type { SyncRunContext } from '#core/sync/engine/sync_run_context.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'

class IncompleteUpload extends Error {}

/**
 * Downloads a file to `target`. An existing file is only replaced by a complete new one. If the download is only the beginning
 * of the existing file, an earlier upload was interrupted: then the complete file is uploaded again instead. `onConflict` is
 * called before a different picture is replaced.
 */
export async function downloadAtomically(
  { remote, config }: SyncRunContext,
  file: SyncFile,
  target: string,
  onConflict?: (target: string) => void,
): Promise<void> {
  const { controller } = remote
  await mkdir(dirname(target), { recursive: true })
  try {
    await writeAtomically(target, async (_, draft) => {
      await controller.downloadFile(file, draft)
      const { size } = await stat(draft)
      if (file.size >= 0 && size !== file.size) {
        throw new SyncError('unknown', `Only ${size} of ${file.size} bytes were downloaded`)
      }
      const existing = await stat(target).catch(() => undefined)
      // Two files with the same name and size are the same picture. If their content differs, the existing one is damaged.
      if (!existing || existing.size === size) return
      if (existing.size > size) {
        if (await isBeginningOf(draft, target)) throw new IncompleteUpload()
      } else if (await isBeginningOf(target, draft)) return
      onConflict?.(target)
    })
  } catch (error) {
    if (!(error instanceof IncompleteUpload)) throw error
    await controller.deleteFile(file)
    await controller.uploadFile(target, config.mediaDir)
  }
}

async function isBeginningOf(part: string, whole: string): Promise<boolean> {
  const { size } = await stat(part)
  return size === 0 || (await fileDigest(part)) === (await fileDigest(whole, size))
}
