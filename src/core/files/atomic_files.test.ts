/*
 * Checks the promises of atomic writes on a real folder: readers find the old or the new content,
 * and no temporary file stays behind. Each test therefore ends by listing the folder, after a
 * failure as well as after success.
 */
import { readdir, readFile, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { linkAtomically, writeAtomically } from './atomic_files.ts'
import { testFolder } from './test_folder.ts'

test('keeps the old file and no others if a write fails', async () => {
  const folder = await testFolder()
  const path = join(folder, 'letter.txt')
  await writeFile(path, 'old')

  const failedWrite = writeAtomically(path, async (file) => {
    await file.appendFile('half of the n')
    throw new Error('no space left')
  })

  await expect(failedWrite).rejects.toThrow('no space left')
  expect(await readFile(path, 'utf8')).toBe('old')
  expect(await readdir(folder)).toEqual(['letter.txt'])
})

test('stores one complete text if many write at once, also with the longest file name', async () => {
  const folder = await testFolder()
  // Each character takes 3 bytes in UTF-8, so the name has 255, the usual limit. The draft keeps
  // 50 characters: 150 + 1 + 36 + 11 = 198 bytes.
  const name = '信'.repeat(85)
  const path = join(folder, name)
  // Each text has its own length, so a mixture of two writes would equal none of them.
  const texts = Array.from({ length: 20 }, (_, n) => String(n % 10).repeat(100_000 + n))

  await Promise.all(texts.map((text) => writeAtomically(path, text)))

  expect(texts).toContain(await readFile(path, 'utf8'))
  expect(await readdir(folder)).toEqual([name])
})

test('links a file without copying it, and keeps it when one path is deleted', async () => {
  const folder = await testFolder()
  const [picked, kept] = [join(folder, 'picked.mp4'), join(folder, 'kept.mp4')]
  await writeFile(picked, 'film')
  await linkAtomically(picked, kept)
  expect((await stat(kept)).ino).toBe((await stat(picked)).ino)
  await rm(picked)
  expect(await readFile(kept, 'utf8')).toBe('film')
  // Linking fails, then the fallback copy fails too, and its error reaches the caller.
  await expect(linkAtomically(picked, join(folder, 'again.mp4'))).rejects.toThrow('ENOENT')
  expect(await readdir(folder)).toEqual(['kept.mp4'])
})
