import { existsSync } from 'node:fs'
import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import type { Locator } from '#core/locator.ts'
import { isDatabaseIntact } from './is_database_intact.ts'
import { removePreWalBackup } from './pre_wal_backup.ts'

/**
 * Looks for the bad spots at which no statement fails: an index that has lost an entry hides it and says nothing. What
 * is found is mended like any other.
 */
export async function checkFile(locator: Locator): Promise<void> {
  const path = await locator.get(PathHelper).localDbPath()
  // A new diary is made when its page asks for it. Only then its person's language is known.
  if (!existsSync(path)) return
  if (await isDatabaseIntact(path)) removePreWalBackup(path)
  else locator.get(AppDb).onDamage()
}
