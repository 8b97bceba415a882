import { rmSync } from 'node:fs'

/** Deletes a file of SQLite with all that it may have put beside it. Nobody may have it open. */
export function removeDatabase(path: string): void {
  for (const ending of ['', '-wal', '-shm', '-journal']) rmSync(path + ending, { force: true })
}
