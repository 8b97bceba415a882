/*
 * Copies media from a temporary diary into a chosen folder or the album, and checks names,
 * contents and leftovers. Each test gets its own disk from `openFiles`, with the diary's home, the
 * album and the chosen folder side by side. The files go through the same `FilesApi` that the page
 * uses.
 */
import { spawnSync } from 'node:child_process'
import { mkdir, open, readdir, readFile, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createFilesApi } from './create_files_api.ts'

async function openFiles() {
  const disk = await testFolder()
  const files = createFilesApi(await setupLocator({ home: join(disk, 'home'), album: join(disk, 'album') }))
  const image = join(disk, 'home/documents/image')
  // Each file contains its own name, so a copy shows which file it came from. The image folder
  // must exist by now, as `writeFile` creates no folders; that is why the setup runs first.
  for (const name of ['a.jpg', 'b.jpg', 'song.mp3']) await writeFile(join(image, name), name)
  const chosen = join(disk, 'chosen')
  await mkdir(chosen)
  return { disk, files, chosen }
}

test('saves media in the chosen folder under unique names, and replaces no file', async () => {
  const { files, chosen } = await openFiles()
  await writeFile(join(chosen, 'song.mp3'), 'of the person')

  // 'song.mp3' is taken by the existing file, so the first two copies become (2) and (3). Of
  // '../../b.jpg' only the last part is used, and an empty name falls back to that of the stored
  // file.
  const { saved, webLinks } = await files.saveMedia(chosen, [
    { path: 'song.mp3', name: 'song.mp3' },
    { path: 'a.jpg', name: 'song.mp3' },
    { path: 'b.jpg', name: '../../b.jpg' },
    { path: 'https://example.org/c.jpg', name: 'c.jpg' },
    { path: 'image/a.jpg', name: '' },
  ])

  expect(webLinks).toEqual(['https://example.org/c.jpg'])
  expect(saved).toEqual(['song (2).mp3', 'song (3).mp3', 'b.jpg', 'a.jpg'].map((name) => join(chosen, name)))
  const contents = await Promise.all(saved.map((path) => readFile(path, 'utf8')))
  expect(contents).toEqual(['song.mp3', 'a.jpg', 'b.jpg', 'a.jpg'])
  expect(await readFile(join(chosen, 'song.mp3'), 'utf8')).toBe('of the person')
})

test('reports missing and foreign files, and saves the others', async () => {
  const { disk, files, chosen } = await openFiles()
  const stolen = join(disk, 'private')
  await writeFile(stolen, '')
  // The second path lies outside the diary's home folder, and the third treats a file as a folder.
  // Both are reported like a missing file and don't stop the copy of 'a.jpg'.
  const media = ['missing.jpg', stolen, 'b.jpg/c.jpg', 'a.jpg'].map((path) => ({ path, name: '' }))
  const { saved, missing } = await files.saveMedia(chosen, media)
  expect(saved).toEqual([join(chosen, 'a.jpg')])
  expect(missing).toEqual(['missing.jpg', stolen, 'b.jpg/c.jpg'])
  expect(await readdir(chosen)).toEqual(['a.jpg'])
})

test('renames a copy only when it is complete, and deletes old unfinished ones', async () => {
  const { disk, files, chosen } = await openFiles()
  const draft = join(chosen, 'old.mp4.8c1d.diary-part')
  await writeFile(draft, 'half of a vid')
  // Sets the time of the file to 1970, so that it counts as old.
  await utimes(draft, 0, 0)
  // A named pipe simulates a video that is copied slowly.
  const video = join(disk, 'home/documents/image/film.mp4')
  spawnSync('mkfifo', [video])

  // Must not be awaited yet: the copy can't end before the pipe is closed, and opening the pipe
  // for writing waits until the copier reads from it.
  const saving = files.saveMedia(chosen, [{ path: 'film.mp4', name: 'film.mp4' }])
  const writer = await open(video, 'w')
  await writer.writeFile('first half, ')
  // Exactly one entry means that the old draft is gone and the new one hasn't got its final name
  // yet.
  await vi.waitFor(async () =>
    expect(await readdir(chosen)).toEqual([expect.stringContaining('.diary-part')]),
  )
  await writer.writeFile('second half')
  await writer.close()
  await saving
  expect(await readdir(chosen)).toEqual(['film.mp4'])
  expect(await readFile(join(chosen, 'film.mp4'), 'utf8')).toBe('first half, second half')
})

test('creates the album folder when it is needed', async () => {
  const { disk, files } = await openFiles()
  await files.saveToAlbum(['a.jpg', 'a.jpg'])
  // Saving the same photo twice gives a second copy. `readdir` promises no order, and after
  // sorting, the space in 'a (2).jpg' comes before the dot in 'a.jpg'.
  expect((await readdir(join(disk, 'album'))).sort()).toEqual(['a (2).jpg', 'a.jpg'])
})
