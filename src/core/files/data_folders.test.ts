/*
 * Checks how stored media paths of different shapes become full paths, and that web links pass
 * through.
 */
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { PathHelper } from './app_folder_paths.ts'
import { DataFolders } from './data_folders.ts'
import { testFolder } from './test_folder.ts'

// `image` and `image1.jpg` have no slash after the folder name, so they count as files in the
// image folder.
test.each([
  ['abc.jpg', 'documents/image/abc.jpg'],
  ['image/abc.jpg', 'documents/image/abc.jpg'],
  ['/image/abc.jpg', 'documents/image/abc.jpg'],
  ['image1.jpg', 'documents/image/image1.jpg'],
  ['image', 'documents/image/image'],
  ['http.jpg', 'documents/image/http.jpg'],
  ['homeBackground\\bg.png', 'documents/homeBackground/bg.png'],
  ['homeBackground2.png', 'documents/image/homeBackground2.png'],
])('resolves the stored path %s to the file %s', async (stored, file) => {
  const home = await testFolder()
  const folders = await DataFolders.open(new PathHelper(home))
  const path = folders.formatImagePath(stored)
  expect(path).toBe(join(home, file))
  // A full path must come back unchanged, so callers may resolve twice.
  expect(folders.formatImagePath(path)).toBe(path)
})

test('keeps a web link unchanged', async () => {
  const folders = await DataFolders.open(new PathHelper(await testFolder()))
  // The backslash survives because links are returned before separators are replaced.
  expect(folders.formatImagePath('https://a.org/b\\c.jpg')).toBe('https://a.org/b\\c.jpg')
})
