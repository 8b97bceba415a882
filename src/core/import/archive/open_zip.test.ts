/*
 * Builds a sparse ZIP of about 15 GB whose sizes and positions are cut to 32 bits, and checks that
 * opening it restores them. The sizes of the videos are compared with the real ones. The texts
 * before and after them are read, which fails if a position is wrong.
 */
import { open } from 'node:fs/promises'
import { join } from 'node:path'
import { crc32 } from 'node:zlib'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { readArchivedText } from './archived_file.ts'
import { openArchive } from './open_archive.ts'

/**
 * Writes a ZIP as macOS does: all sizes and positions have only 32 bits. If the content of a file is a number instead of a
 * text, an empty area of that length is created, which takes no space on the disk.
 */
async function writeMacZip(path: string, files: Readonly<Record<string, string | number>>): Promise<void> {
  // Uint32Array keeps the value modulo 2 ** 32, which does the cutting: 9 GB is stored as 1 GB.
  const numbers = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer)
  const zip = await open(path, 'w')
  const directory: Buffer[] = []
  let position = 0
  const add = async (bytes: Buffer) => {
    await zip.write(bytes, 0, bytes.length, position)
    position += bytes.length
  }
  for (const [name, content] of Object.entries(files)) {
    const text = Buffer.from(typeof content === 'string' ? content : '')
    const size = typeof content === 'string' ? text.length : content
    // Both the local header and the directory entry contain this part. The name length is one byte
    // counted in characters, so names must be ASCII and shorter than 256.
    const header = Buffer.concat([
      Buffer.alloc(10),
      numbers(crc32(text), size, size),
      Buffer.from([name.length, 0, 0, 0]),
    ])
    const start = position
    await add(Buffer.concat([numbers(0x04034b50), header, Buffer.from(name)]))
    await add(text)
    // Skips the area of a video without writing it. After a text, the position stays the same.
    position = start + 30 + name.length + size
    const rest = Buffer.concat([Buffer.alloc(10), numbers(start)])
    directory.push(Buffer.concat([numbers(0x02014b50), Buffer.alloc(2), header, rest, Buffer.from(name)]))
  }
  const start = position
  await add(Buffer.concat(directory))
  const count = Buffer.from([directory.length, 0, directory.length, 0])
  await add(Buffer.concat([numbers(0x06054b50, 0), count, numbers(position - start, start), Buffer.alloc(2)]))
  await zip.close()
}

test('reads a ZIP of macOS with more than 4 GB completely', async () => {
  const path = join(await testFolder(), 'a.zip')
  // The second video loses 8 GB of its size. The third starts at 11.5 GB, stored as 3.5, and the
  // fourth at 12.5 GB, stored as 0.5.
  const videos = { '1.mov': 2.5 * 2 ** 30, '2.mov': 9 * 2 ** 30, '3.mov': 2 ** 30, '4.mov': 2.5 * 2 ** 30 }
  await writeMacZip(path, { 'first.md': 'sea', ...videos, 'last.md': 'wind' })
  const { files, close } = await openArchive(path, '')
  const sizes = files.map(({ path, size, packed }) => [path, size, packed.packedSize])
  expect(sizes.slice(1, -1)).toEqual(Object.entries(videos).map(([name, size]) => [name, size, size]))
  const texts = files.filter((file) => file.path.endsWith('.md'))
  expect(await Promise.all(texts.map(readArchivedText))).toEqual(['sea', 'wind'])
  await close()
})
