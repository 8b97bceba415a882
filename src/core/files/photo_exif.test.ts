/*
 * Checks getFileTimeInfo with a JPEG built in memory and with files that hold no usable time. The
 * same path is overwritten between the steps, so each result belongs to the latest content.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { getFileTimeInfo } from './photo_exif.ts'
import { testFolder } from './test_folder.ts'

/** The smallest JPEG that contains only the time when the photo was taken. */
function photoTaken(time: string): Uint8Array {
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
  // The numbers 26 and 44 are positions in this buffer: 8 bytes of header plus one or two
  // directories of 18 bytes.
  const tiff = Buffer.concat([
    Buffer.from('MM\0\x2a\0\0\0\x08', 'latin1'),
    ifd(0x8769, 4, 1, 26),
    ifd(0x9003, 2, text.length, 44),
    text,
  ])
  const exif = Buffer.concat([Buffer.from('Exif\0\0'), tiff])
  const length = Buffer.alloc(2)
  length.writeUInt16BE(exif.length + 2)
  return Buffer.concat([Buffer.from([0xff, 0xd8, 0xff, 0xe1]), length, exif, Buffer.from([0xff, 0xd9])])
}

test('reads when a photo was taken, or returns null', async () => {
  const folder = await testFolder()
  const path = join(folder, 'photo.jpg')
  await writeFile(path, photoTaken('2024:03:05 09:07:02'))
  // EXIF gives the time without a zone, so the expected value assumes a local time of UTC+8.
  const taken = Date.parse('2024-03-05T09:07:02+08:00')
  expect(await getFileTimeInfo(path)).toEqual({ path, createTime: taken, modifiedTime: taken })

  await writeFile(path, photoTaken('0000:00:00 00:00:00'))
  expect(await getFileTimeInfo(path)).toBeNull()
  // Where sharp fails, exifOf hands over the path, and the failure to parse that file ends as
  // null.
  await writeFile(path, 'no photo')
  expect(await getFileTimeInfo(path)).toBeNull()
  expect(await getFileTimeInfo(join(folder, 'missing.jpg'))).toBeNull()
})
