import { renameSync } from 'node:fs'
import { join } from 'node:path'
import { draftSuffix, fsyncFolderSync } from '#core/files/atomic_files.ts'
import { copyAndFsync } from '#core/files/copy_and_fsync.ts'
import { hardLinkOrThrow } from '#core/files/hard_link_or_throw.ts'
import { fileNameFromMediaPath } from './file_name_from_media_path.ts'

/**
 * Gives a stored media file a second name by a hard link, which takes no time and no space. A change under one name doesn't
 * affect the other, because a changed picture is always written as a new file and never in place.
 */
export function hardLinkUnderNewName(imageFolder: string, path: string, newPath: string): void {
  const [source, target] = [path, newPath].map((name) => join(imageFolder, fileNameFromMediaPath(name)))
  if (!source || !target || source === target) return
  try {
    hardLinkOrThrow(source, target)
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException
    // The media file itself is missing, so there is nothing to link.
    if (code === 'ENOENT') return
    // EEXIST: an interrupted save has already created the link.
    if (code !== 'EEXIST') {
      // Memory cards (FAT) don't support hard links, so the file is copied.
      copyAndFsync(source, target + draftSuffix)
      renameSync(target + draftSuffix, target)
    }
  }
  // Without this fsync, a power cut could lose the file name but keep the database row that refers to it.
  fsyncFolderSync(imageFolder)
}
