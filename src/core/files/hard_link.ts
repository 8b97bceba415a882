import { linkSync, mkdtempSync, realpathSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

let isReal: boolean | undefined

/**
 * Gives a file a second name, which costs no time and no room. Fails where a file can have one only, as on memory cards, and
 * with ENOENT where there is none.
 */
export function hardLink(path: string, name: string): void {
  statSync(path)
  isReal ??= isNoPretence()
  if (!isReal) throw new Error('A file has one name here')
  linkSync(path, name)
}

/**
 * A Debian on an Android phone only pretends: it moves the file out of its folder, and leaves links to it under both names.
 * The diary lets no link lead out of its folders, so its photos would be gone.
 */
function isNoPretence(): boolean {
  const folder = realpathSync.native(mkdtempSync(join(tmpdir(), 'diary-')))
  const [one, other] = [join(folder, 'one'), join(folder, 'other')]
  try {
    writeFileSync(one, '')
    linkSync(one, other)
    return realpathSync.native(other) === other
  } finally {
    rmSync(folder, { recursive: true })
  }
}
