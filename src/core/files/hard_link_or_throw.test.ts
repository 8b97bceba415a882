/*
 * Replaces linkSync with one that moves the file away and leaves symbolic links under both names,
 * then checks that linking still ends in real files. The replacement must be in place before the
 * first link is tried, since hardLinkOrThrow remembers the result of its probe.
 */
import { linkSync, renameSync, symlinkSync } from 'node:fs'
import { readFile, realpath, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { hardLinkUnderNewName } from '#core/db/media/hard_link_under_new_name.ts'
import { linkAtomically } from './atomic_files.ts'
import { testFolder } from './test_folder.ts'

// Vitest hoists this above the imports, so the modules under test get the replaced linkSync too.
vi.mock('node:fs', async (real) => ({ ...(await real<object>()), linkSync: vi.fn() }))

test('copies a photo where the system creates symbolic links instead of hard links', async () => {
  const [diary, elsewhere] = [await testFolder(), await testFolder()]
  let count = 0
  vi.mocked(linkSync).mockImplementation((path, name) => {
    const moved = join(elsewhere, `${count++}`)
    renameSync(path, moved)
    for (const link of [path, name]) symlinkSync(moved, link)
  })
  const picked = join(diary, 'picked.jpg')
  await writeFile(picked, 'photo')
  const photo = await linkAtomically(picked, join(diary, 'photo.jpg'))
  // A symbolic link would resolve to a path in the other folder.
  for (const path of [picked, photo]) expect(await realpath(path)).toBe(path)
  expect(await readFile(photo, 'utf8')).toBe('photo')
  // The file of a photo may not have arrived from another device yet. Then there is nothing to link or to copy.
  expect(() => hardLinkUnderNewName(diary, 'missing.jpg', 'missing_2.jpg')).not.toThrow()
})
