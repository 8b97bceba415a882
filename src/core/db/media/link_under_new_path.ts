import { renameSync } from 'node:fs'
import { join } from 'node:path'
import { draftSuffix, fsyncFolderSync } from '#core/files/atomic_files.ts'
import { copyAndFsync } from '#core/files/copy_and_fsync.ts'
import { hardLink } from '#core/files/hard_link.ts'
import { storedName } from './stored_name.ts'

/**
 * Gives a stored picture a second name, which costs no time and no room. Each name lives by itself: whoever changes a
 * picture puts a new file in the place of the old one.
 */
export function linkUnderNewPath(imageFolder: string, path: string, own: string): void {
  const [source, target] = [path, own].map((name) => join(imageFolder, storedName(name)))
  if (!source || !target || source === target) return
  try {
    hardLink(source, target)
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException
    // The picture is missing here, whatever its name.
    if (code === 'ENOENT') return
    // Else it was done before, by a save that didn't finish.
    if (code !== 'EEXIST') {
      // Memory cards know one name for a file.
      copyAndFsync(source, target + draftSuffix)
      renameSync(target + draftSuffix, target)
    }
  }
  // After a power cut the database would else tell of a picture whose name never came to the disk.
  fsyncFolderSync(imageFolder)
}
