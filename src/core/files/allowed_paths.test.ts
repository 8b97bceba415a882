/*
 * Builds a small tree of files and links on the disk and asks `AllowedPaths` to resolve paths in
 * it. An allowed path must come back with its symbolic links followed, even if its last parts
 * don't exist yet. The others must be rejected with `PathRefused`.
 */
import { link, mkdir, symlink, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { AllowedPaths, PathRefused } from './allowed_paths.ts'
import { testFolder } from './test_folder.ts'

async function createFolders() {
  const disk = await testFolder()
  // `real-old` and `tmp.txt` begin like the allowed folders, so comparing only the start of the
  // path would let them through.
  for (const folder of ['real/image', 'real-old', 'tmp']) await mkdir(join(disk, folder), { recursive: true })
  for (const file of [
    'secret',
    'real/db.sqlite',
    'real/image/a.jpg',
    'real-old/a.jpg',
    'tmp/b.jpg',
    'tmp.txt',
  ]) {
    await writeFile(join(disk, file), '')
  }
  // The data root is a symbolic link, as `/tmp` and home folders often are.
  await symlink(join(disk, 'real'), join(disk, 'root'))
  // Leads from an allowed folder back up to the whole disk folder, so `root/image/out/secret` is
  // really `secret`.
  await symlink(disk, join(disk, 'real/image/out'))
  await symlink(join(disk, 'secret'), join(disk, 'real/image/stolen.jpg'))
  // The target doesn't exist, but a file written through this link would be created outside the
  // allowed folders.
  await symlink(join(disk, 'not there'), join(disk, 'real/image/dangling.jpg'))
  await symlink(join(disk, 'real/image/a.jpg'), join(disk, 'real/image/same.jpg'))
  await symlink(join(disk, 'real/db.sqlite'), join(disk, 'real/image/linked.jpg'))
  // A hard link has no target to follow. Its real path is inside `tmp`, so the path alone doesn't
  // show that it is the database.
  await link(join(disk, 'real/db.sqlite'), join(disk, 'tmp/second name.jpg'))
  return {
    disk,
    allowed: new AllowedPaths([join(disk, 'root'), join(disk, 'tmp')], join(disk, 'root/db.sqlite')),
  }
}

test.each([
  ['root/image/a.jpg', 'real/image/a.jpg'],
  ['root/image/../image/a.jpg', 'real/image/a.jpg'],
  ['root/image/same.jpg', 'real/image/a.jpg'],
  ['root/new folder/new.jpg', 'real/new folder/new.jpg'],
  // Percent signs in a path aren't decoded, so "%2e%2e" is an ordinary name and not "..".
  ['root/%2e%2e/%2e%2e/secret', 'real/%2e%2e/%2e%2e/secret'],
  ['root/..a.jpg', 'real/..a.jpg'],
  ['tmp/b.jpg', 'tmp/b.jpg'],
])('allows %s', async (path, real) => {
  // The path isn't built with `join`, which would remove the `..` parts before `resolve` sees
  // them.
  const { disk, allowed } = await createFolders()
  expect(await allowed.resolve(`${disk}/${path}`)).toBe(join(disk, real))
})

test.each([
  '/secret',
  '/root/../secret',
  '/root/image/../../secret',
  '/root/image/out/secret',
  '/root/image/out/new.jpg',
  '/root/image/out/no/such/folder/new.jpg',
  '/root/image/stolen.jpg',
  '/root/image/dangling.jpg',
  '/root/image/a.jpg\0.png',
  '/real-old/a.jpg',
  '/tmp.txt',
  '/',
  // These are names of the live database, which only SQLite may open.
  '/root/db.sqlite',
  '/root/db.sqlite-wal',
  '/root/image/linked.jpg',
  '/tmp/second name.jpg',
])('rejects %j', async (path) => {
  const { disk, allowed } = await createFolders()
  await expect(allowed.resolve(disk + path)).rejects.toThrow(PathRefused)
})

test.each([
  '',
  'image/a.jpg',
  '../secret',
  '/etc/passwd',
  'file:///etc/passwd',
  '~/.ssh/id_rsa',
  '\\\\server\\share',
])('rejects %j for any data folder', async (path) => {
  // Here the path is passed without the disk folder in front.
  const { allowed } = await createFolders()
  await expect(allowed.resolve(path)).rejects.toThrow(PathRefused)
})
