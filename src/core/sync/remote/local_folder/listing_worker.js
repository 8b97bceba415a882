// Worker thread that lists the files of a folder: there can be 50,000, and a network drive may hang.
import { lstatSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { serveThread } from '#core/jobs/serve_thread.js'

/** @import { FilesInFolder, FolderToList } from './list_files_recursively.ts' */

serveThread((/** @type {FolderToList} */ { dir, except }) => {
  /** @type {FilesInFolder[]} */
  const listings = []
  const folders = [dir]
  for (const folder of folders) {
    /** @type {string[]} */
    const names = []
    /** @type {number[]} */
    const facts = []
    for (const name of readdirSync(folder)) {
      const path = join(folder, name)
      const stats = lstatSync(path, { throwIfNoEntry: false })
      if (stats?.isDirectory() && path !== except) folders.push(path)
      if (!stats?.isFile()) continue
      names.push(name)
      facts.push(stats.size, Math.trunc(stats.ctimeMs))
    }
    listings.push({ folder, names, facts: Float64Array.from(facts) })
  }
  return listings
})
