/*
 * Checks that zipping a folder keeps names, contents, times and modes, and that unzipping stays
 * inside its target and within the free space. The archiving tests take their input from
 * `createFolder` and open the result through `read`, which uses the ZIP library instead of
 * `unarchive`, so a mistake shared by both directions can't cancel itself out. The tests of
 * `unarchive` build their archives with that library directly. Several tests end by listing the
 * surrounding folder, where a leftover draft or `.sealed` file would show up.
 */
import { chmod, link, mkdir, readdir, readFile, statfs, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { TextReader, Uint8ArrayReader, Uint8ArrayWriter, ZipReader, ZipWriter } from '@zip.js/zip.js'
import { expect, test } from 'vitest'
import { AllowedPaths, PathRefused } from './allowed_paths.ts'
import { mountSmallDisk } from './test_disk.ts'
import { testFolder } from './test_folder.ts'
import { unarchive } from './unarchive.ts'
import { archive } from './zip_folder.ts'

async function createFolder() {
  const disk = await testFolder()
  const source = join(disk, 'trip')
  await mkdir(join(source, '照片/empty'), { recursive: true })
  // At 200,000 bytes this is more than one 64 KiB piece of a read stream, so the checksum has to
  // be carried from piece to piece.
  await writeFile(join(source, 'notes.md'), 'sea '.repeat(50_000))
  await writeFile(join(source, '照片/a b.jpg'), new Uint8Array([1, 2, 3]))
  await chmod(join(source, 'notes.md'), 0o640)
  // The odd second matters: the basic ZIP time field counts in steps of two seconds and couldn't
  // hold 07.
  await utimes(join(source, 'notes.md'), 0, new Date('2020-02-03T04:05:07Z'))
  const allowed = new AllowedPaths([source], join(disk, 'db.sqlite'))
  return { disk, source, path: join(disk, 'trip.zip'), allowed }
}

async function read(path: string, password?: string) {
  const entries = await new ZipReader(new Uint8ArrayReader(await readFile(path)), { password }).getEntries()
  const contents = new Map<string, string>()
  for (const entry of entries) {
    // Folders have no data to read, so they count as empty text and still appear in the result.
    const bytes = entry.directory ? '' : await entry.getData(new Uint8ArrayWriter())
    contents.set(entry.filename, Buffer.from(bytes).toString())
  }
  return { contents, notes: entries.find((entry) => entry.filename === 'notes.md') }
}

test.each([undefined, 'pass wörd'])('archives a folder without loss (password %j)', async (password) => {
  const { disk, source, path, allowed } = await createFolder()
  await archive(source, path, { allowed, password })

  const { contents, notes } = await read(path, password)
  expect(Object.fromEntries(contents)).toEqual({
    'notes.md': 'sea '.repeat(50_000),
    '照片/': '',
    '照片/a b.jpg': '\u0001\u0002\u0003',
    '照片/empty/': '',
  })
  expect(notes?.lastModDate).toEqual(new Date('2020-02-03T04:05:07Z'))
  // The mode also holds the file type, so only the permission bits are compared: 0o100640 & 0o777
  // is 0o640.
  expect((notes?.unixMode ?? 0) & 0o777).toBe(0o640)
  expect(await readdir(disk)).toEqual(['trip', 'trip.zip'])
})

test('encrypts files in the format that earlier versions read', async () => {
  const { source, path, allowed } = await createFolder()
  await archive(source, path, { allowed, password: 'right' })

  await expect(read(path, 'wrong')).rejects.toThrow()
  const { notes } = await read(path, 'right')
  // Expected AES header of each file in the ZIP archive: version AE-1, 256 bits, deflate.
  expect(Buffer.from(notes?.extraFieldAES?.data ?? []).toString('hex')).toBe('01004145030800')
  // AE-2 entries carry 0 here, so a positive value shows that the checksum got through the second
  // pass.
  expect(notes?.crc32).toBeGreaterThan(0)
})

test.each([undefined, 'secret'])(
  'reports a failure, and keeps the earlier archive (password %j)',
  async (password) => {
    const { disk, source, path, allowed } = await createFolder()
    await writeFile(path, 'earlier')
    const options = { allowed, password }
    await expect(archive(join(disk, 'no folder'), path, options)).rejects.toThrow('ENOENT')
    // The open database must not be archived, not even under a hard link.
    await writeFile(join(disk, 'db.sqlite'), '')
    // Names are archived in sorted order, so `z.jpg` is refused only after `notes.md` and `a
    // b.jpg` have been added.
    await link(join(disk, 'db.sqlite'), join(source, '照片/z.jpg'))
    await expect(archive(source, path, options)).rejects.toThrow(PathRefused)
    expect(await readFile(path, 'utf8')).toBe('earlier')
    expect(await readdir(disk)).toEqual(['db.sqlite', 'trip', 'trip.zip'])
  },
)

test('skips files whose names lead out of the folder', async () => {
  const disk = await testFolder()
  const zip = new ZipWriter(new Uint8ArrayWriter())
  // Seen from `trip`, the first and third names resolve to `up.txt` beside it, and the second to
  // the root of the disk.
  for (const name of ['../up.txt', '/root.txt', 'a/../../up.txt', 'notes.md']) {
    await zip.add(name, new TextReader('sea'))
  }
  const [path, folder] = [join(disk, 'trip.zip'), join(disk, 'trip')]
  await writeFile(path, await zip.close())
  await unarchive(path, folder)
  expect(await readdir(disk, { recursive: true })).toEqual(['trip', 'trip.zip', 'trip/notes.md'])
})

test('fails if an archive doesn’t fit on the disk, and frees the space again', async ({ skip }) => {
  const zip = new ZipWriter(new Uint8ArrayWriter())
  // The zeros shrink to a few kilobytes, so it is the unpacked size of 5 MiB that exceeds the disk
  // of 1 MiB.
  await zip.add('notes.md', new Uint8ArrayReader(new Uint8Array(5 << 20)))
  const [path, folder] = [join(await testFolder(), 'trip.zip'), await testFolder()]
  await writeFile(path, await zip.close())
  mountSmallDisk(folder, '1m', skip)
  // Must come after mounting, or it would count the free blocks of the disk underneath.
  const { bfree } = await statfs(folder)
  await expect(unarchive(path, folder)).rejects.toMatchObject({ reason: 'errorNoSpace' })
  expect((await statfs(folder)).bfree).toBe(bfree)
})
