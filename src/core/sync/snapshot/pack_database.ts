import { mkdtemp } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import type { AppDb } from '#core/db/app_db.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import { archive } from '#core/files/archive.ts'
import { FileHelper } from '#core/files/file_helper.ts'

interface Options {
  readonly allowed: AllowedPaths
  readonly password: string | undefined
}

/** Writes a snapshot of the diary's database: an archive with the one file `db.sqlite`. */
export async function packDatabase(db: AppDb, path: string, options: Options): Promise<void> {
  const folder = await mkdtemp(join(dirname(path), 'pack-'))
  try {
    await db.backupTo(join(folder, 'db.sqlite'))
    await archive(folder, path, options)
  } finally {
    await FileHelper.deleteDirectory(folder)
  }
}
