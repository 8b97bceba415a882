import { statSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import type { AppDb } from '#core/db/app_db.ts'
import type { giveFile } from '#core/db/media/give_file.ts'
import { shareWhole } from '#core/files/write_whole.ts'

/** From one name of a file to another; both may be the same. */
export interface Move {
  readonly from: string
  readonly to: string
}

/** What a row says of the file that lies there, perhaps only on other devices. */
export function fileAt(place: string, path: string): Parameters<typeof giveFile>[2] {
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
      if (move.from !== move.to) await shareWhole(move.from, move.to)
      made.push(move)
    }
    written = db.transaction(() => made.filter(write))
  } finally {
    const useless = made.filter((move) => !written.includes(move) && move.from !== move.to)
    await Promise.all(useless.map(({ to }) => rm(to, { force: true })))
  }
  return written
}
