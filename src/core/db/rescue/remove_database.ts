import { rmSync } from 'node:fs'

/** Deletes an SQLite file with its WAL and journal files. The database must not be open. */
export function removeDatabase(path: string): void {
  for (const ending of ['', '-wal', '-shm', '-journal']) rmSync(path + ending, { force: true })
}
