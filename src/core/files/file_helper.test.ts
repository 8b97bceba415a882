/*
 * Runs FileTools on real files in folders from testFolder. photoTaken builds a JPEG byte by byte,
 * so the photo test needs no sample file. Within each test the steps reuse the same paths, so
 * their order matters: later expectations rest on what earlier steps wrote.
 */
import { mkdir, readdir, readFile, symlink, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { FileTools } from './file_tools.ts'
import { testFolder } from './test_folder.ts'

/** The smallest JPEG that has nothing but the time when it was taken. */
function photoTaken(time: string): Uint8Array {
  // A directory with one entry: 2 bytes for the count, 12 for the entry, and 4 left at zero
  // because no other directory follows, 18 in all.
  const ifd = (tag: number, type: number, count: number, value: number) => {
    const bytes = Buffer.alloc(18)
    bytes.writeUInt16BE(1)
    bytes.writeUInt16BE(tag, 2)
    bytes.writeUInt16BE(type, 4)
    bytes.writeUInt32BE(count, 6)
    bytes.writeUInt32BE(value, 10)
    return bytes
  }
  const text = Buffer.from(`${time}\0`)
  // Offsets count from the start of this buffer. The header takes 8 bytes, so the second directory
  // starts at 8 + 18 = 26 and the text at 26 + 18 = 44.
  const tiff = Buffer.concat([
    Buffer.from('MM\0\x2a\0\0\0\x08', 'latin1'),
    ifd(0x8769, 4, 1, 26),
    ifd(0x9003, 2, text.length, 44),
    text,
  ])
  const exif = Buffer.concat([Buffer.from('Exif\0\0'), tiff])
  const length = Buffer.alloc(2)
  // A JPEG segment length includes its own two bytes.
  length.writeUInt16BE(exif.length + 2)
  return Buffer.concat([Buffer.from([0xff, 0xd8, 0xff, 0xe1]), length, exif, Buffer.from([0xff, 0xd9])])
}

test('a photo tells when it was taken, in local time; whatever does not know tells nothing', async () => {
  const folder = await testFolder()
  const path = join(folder, 'photo.jpg')
  await writeFile(path, photoTaken('2024:03:05 09:07:02'))
  // The photo names no time zone, so this matches only where local time is UTC+8.
  const taken = Date.parse('2024-03-05T09:07:02+08:00')
  expect(await FileTools.getFileTimeInfo(path)).toEqual({ path, createTime: taken, modifiedTime: taken })

  await writeFile(path, photoTaken('0000:00:00 00:00:00'))
  expect(await FileTools.getFileTimeInfo(path)).toBeNull()
  await writeFile(path, 'no photo')
  expect(await FileTools.getFileTimeInfo(path)).toBeNull()
  expect(await FileTools.getFileTimeInfo(join(folder, 'missing.jpg'))).toBeNull()
})

test('JSON is read, nothing is an empty object, and damage is an error', async () => {
  const folder = await testFolder()
  const read = async (content: string | Uint8Array) => {
    await writeFile(join(folder, 'a.json'), content)
    return FileTools.readJsonFromFile(join(folder, 'a.json'))
  }
  expect(await FileTools.readJsonFromFile(join(folder, 'missing.json'))).toEqual({})
  expect(await read('')).toEqual({})
  expect(await read('["日"]')).toEqual(['日'])
  await expect(read('{"entries": [')).rejects.toThrow(SyntaxError)
  // A byte 0xff is never valid UTF-8. A lenient decoder would replace it and yield a valid JSON
  // string, hiding the damage.
  await expect(read(new Uint8Array([0x22, 0xff, 0x22]))).rejects.toThrow(TypeError)
})

test('a tree of folders becomes one, without what its links lead to', async () => {
  const folder = await testFolder()
  const source = join(folder, 'import')
  const target = join(folder, 'image')
  await FileTools.copyDirFilesToOneDir(source, target)
  await mkdir(source)
  await FileTools.copyDirFilesToOneDir(source, target)
  // Neither a missing nor an empty source may leave a target folder behind.
  expect(await readdir(folder)).toEqual(['import'])

  await mkdir(join(source, 'photos/2024'), { recursive: true })
  // Two digits throughout, 10 to 39, so sorting as text keeps this order.
  const names = Array.from({ length: 30 }, (_, n) => `${10 + n}.jpg`)
  for (const [n, name] of names.entries())
    await writeFile(join(source, n % 2 ? 'photos/2024' : '', name), name)
  await writeFile(join(folder, 'private'), '')
  await symlink(join(folder, 'private'), join(source, 'photos/link.jpg'))
  await mkdir(target)
  await writeFile(join(target, '10.jpg'), 'older')

  await FileTools.copyDirFilesToOneDir(source, target)
  expect((await readdir(target)).sort()).toEqual(names)
  expect(await readFile(join(target, '10.jpg'), 'utf8')).toBe('10.jpg')
})
