import { statSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import type { AppDb } from '#core/db/app_db.ts'
import type { replaceFile } from '#core/db/media/replace_file.ts'
import { copyAtomically, fsyncFolder } from '#core/files/atomic_files.ts'
import { hardLink } from '#core/files/hard_link.ts'

/** From one name of a file to another; both may be the same. */
export interface Move {
  readonly from: string
  readonly to: string
}

/** What a row says of the file that lies there, perhaps only on other devices. */
export function fileAt(place: string, path: string): Parameters<typeof replaceFile>[2] {
  const found = statSync(place, { throwIfNoEntry: false })
  return found ? { path, size: found.size } : { path }
}

/**
 * Files get their new names first, then the diary learns of them in one go, and only its caller takes old names away:
 * whenever this is killed, each picture lies where its row says. `write` tells the diary, and answers whether it did.
 */
export async function moveFiles<M extends Move>(
  db: AppDb,
  moves: readonly M[],
  write: (move: M) => boolean,
): Promise<M[]> {
  const made: M[] = []
  let written: M[] = []
  try {
    for (const move of moves) {
      if (move.from !== move.to) await nameAgain(move)
      made.push(move)
    }
    // After a power cut the diary would else tell of names that never came to the disk.
    await Promise.all([...new Set(made.map(({ to }) => dirname(to)))].map(fsyncFolder))
    written = db.transaction(() => made.filter(write))
  } finally {
    const useless = made.filter((move) => !written.includes(move) && move.from !== move.to)
    await Promise.all(useless.map(({ to }) => rm(to, { force: true })))
  }
  return written
}

/** A second name costs no time and no room; a memory card knows only one for a file. */
async function nameAgain({ from, to }: Move): Promise<void> {
  try {
    hardLink(from, to)
  } catch (error) {
    // Else it has the name already, by a repair that was killed.
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') await copyAtomically(from, to)
  }
}
