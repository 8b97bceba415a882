import { linkSync, mkdtempSync, realpathSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

let isSupported: boolean | undefined

/**
 * Creates a hard link, which takes no time and no space. Throws if the file system doesn't support hard links, as on memory
 * cards, and throws ENOENT if the file is missing.
 */
export function hardLinkOrThrow(path: string, name: string): void {
  statSync(path)
  isSupported ??= testHardLinks()
  if (!isSupported) throw new Error('This file system doesn’t support hard links')
  linkSync(path, name)
}

/**
 * Whether hard links work. Debian on an Android phone only simulates them: it moves the file to another folder and leaves
 * symbolic links under both names. The diary rejects symbolic links that lead out of its folders, so it would lose its photos.
 */
function testHardLinks(): boolean {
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
