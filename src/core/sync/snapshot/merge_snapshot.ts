import { existsSync } from 'node:fs'
import { mkdtemp, readdir, rm } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { classifyError } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'
import { AppDb } from '#core/db/app_db.ts'
import { Connection } from '#core/db/connection.ts'
import { rejectCodeInSchema } from '#core/db/merge/sanitize_snapshot.ts'
import { schemaVersion } from '#core/db/schema.ts'
import { deleteDirectory } from '#core/files/delete_directory.ts'
import { unarchive } from '#core/files/unarchive.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'

const oldestVersion = 6

/** Thrown for a snapshot that can't be merged, because it is damaged or has an unknown password. */
export class DamagedSnapshot extends SyncError {
  constructor(cause?: unknown) {
    super('unknown', 'The snapshot is damaged or encrypted with another password', {
      cause,
      userMessage: S.syncSnapshotIsDamaged,
    })
  }
}

interface Options {
  readonly password: string
  /**
   * Whether to reject a snapshot without the password. Must be set if only the sender knows the password: other devices in the
   * network could send a snapshot of their own.
   */
  readonly isPasswordRequired?: boolean
  readonly log: (line: string) => void
}

/** Unpacks, checks and opens a snapshot of another device, and passes it to `merge`. */
export async function mergeSnapshot(
  path: string,
  options: Options,
  merge: (other: AppDb) => Promise<void>,
): Promise<void> {
  const folder = await mkdtemp(join(dirname(path), 'unpack-'))
  try {
    const file = path.endsWith('.zip') ? await unpack(path, folder, options) : path
    await assertValidDatabase(file).catch(throwAsDamaged)
    const other = await AppDb.openCopy(file).catch(throwAsDamaged)
    try {
      await merge(other)
    } finally {
      other.close()
    }
  } finally {
    await deleteDirectory(folder)
  }
}

/** Unpacks a snapshot and returns the path of the database in it. */
async function unpack(path: string, folder: string, options: Options): Promise<string> {
  const { password, isPasswordRequired, log } = options
  try {
    await unarchive(path, folder, password, isPasswordRequired)
  } catch (error) {
    if (isLocalError(error)) throw error
    if (isPasswordRequired) throw new DamagedSnapshot(error)
    log(S.logTryingWithoutPassword)
    await unarchive(path, folder).catch((error) => {
      throw isLocalError(error) ? error : new DamagedSnapshot(error)
    })
  }
  // Deletes SQLite's shared memory file. It is only valid for the program that had the database open.
  await rm(join(folder, 'db.sqlite-shm'), { force: true })
  const names = await readdir(folder)
  return join(folder, names.find((name) => name.endsWith('db')) ?? 'db.sqlite')
}

/**
 * Throws unless the file in a snapshot is an undamaged diary database of a supported version. An empty or foreign database
 * would otherwise get the tables and welcome entries of a new diary, and these would be merged.
 */
async function assertValidDatabase(file: string): Promise<void> {
  if (!existsSync(file)) throw new DamagedSnapshot()
  let found: Connection | undefined
  try {
    found = new Connection(file)
    const version = found.get<{ user_version: number }>('PRAGMA user_version')?.user_version ?? 0
    if (version > schemaVersion) {
      throw new SyncError('unknown', `The snapshot has the later schema version ${version}`, {
        userMessage: S.syncSnapshotIsNewer,
      })
    }
    if (version < oldestVersion) throw new DamagedSnapshot()
    rejectCodeInSchema(found)
    for (const { name } of found.all<{ name: string }>(
      "SELECT name FROM sqlite_schema WHERE type = 'table'",
    )) {
      const findings = found.all<{ quick_check: string }>(
        'SELECT quick_check FROM pragma_quick_check(?)',
        name,
      )
      if (findings[0]?.quick_check !== 'ok') throw new DamagedSnapshot()
      await nextTurn()
    }
  } finally {
    found?.close()
  }
}

function throwAsDamaged(error: unknown): never {
  throw error instanceof SyncError || isLocalError(error) ? error : new DamagedSnapshot(error)
}

/** Whether the error comes from this device, for example from a full disk, and not from the snapshot. */
const isLocalError = (error: unknown) =>
  !['errorUnexpected', 'errorFileDamaged'].includes(classifyError(error))
