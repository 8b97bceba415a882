import { readdir, stat } from 'node:fs/promises'
import { basename, dirname, join, resolve } from 'node:path'
import type { FolderListing } from './files_api.ts'

/**
 * Lists the subfolders of a folder. Leaves out hidden folders, which contain data of programs, and the diary's own folders
 * (`own`): files that a user saves there could be deleted by a clean-up.
 */
export async function listFolders(from: string, own: readonly string[] = []): Promise<FolderListing> {
  const path = resolve(from)
  const parent = dirname(path) === path ? null : dirname(path)
  const listing = { name: basename(path) || path, path, parent }
  try {
    const entries = await readdir(path, { withFileTypes: true })
    const visible = entries.filter(({ name }) => !name.startsWith('.') && !own.includes(join(path, name)))
    const folders: { name: string; path: string }[] = []
    for (const entry of visible) {
      const folder = { name: entry.name, path: join(path, entry.name) }
      if (entry.isDirectory() || (entry.isSymbolicLink() && (await leadsToFolder(folder.path))))
        folders.push(folder)
    }
    const order = new Intl.Collator(undefined, { numeric: true })
    folders.sort((a, b) => order.compare(a.name, b.name))
    return { ...listing, folders, readable: true }
  } catch (error) {
    if (!['EACCES', 'EPERM'].includes((error as NodeJS.ErrnoException).code ?? '')) throw error
    return { ...listing, folders: [], readable: false }
  }
}

async function leadsToFolder(link: string): Promise<boolean> {
  return stat(link).then(
    (target) => target.isDirectory(),
    () => false,
  )
}
