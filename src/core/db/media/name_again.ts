import { renameSync } from 'node:fs'
import { join } from 'node:path'
import { copyFlushed } from '#core/files/copy_flushed.ts'
import { giveSecondName } from '#core/files/second_name.ts'
import { draftMark, syncFolderNow } from '#core/files/write_whole.ts'
import { storedName } from './stored_name.ts'

/**
 * Gives a stored picture a second name, which costs no time and no room. Each name lives by itself: whoever changes a
 * picture puts a new file in the place of the old one.
 */
export function nameAgain(imageFolder: string, path: string, own: string): void {
  const [source, target] = [path, own].map((name) => join(imageFolder, storedName(name)))
  if (!source || !target || source === target) return
  try {
    giveSecondName(source, target)
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException
    // The picture is missing here, whatever its name.
    if (code === 'ENOENT') return
    // Else it was done before, by a save that didn't finish.
    if (code !== 'EEXIST') {
      // Memory cards know one name for a file.
      copyFlushed(source, target + draftMark)
      renameSync(target + draftMark, target)
    }
  }
  // After a power cut the database would else tell of a picture whose name never came to the disk.
  syncFolderNow(imageFolder)
}
