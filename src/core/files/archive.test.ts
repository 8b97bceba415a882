/*
 * Packs and unpacks real folders on disk. `makeTrip` builds a small tree with an empty folder,
 * non-ASCII names, set rights and a set time, and `read` opens the result with the ZIP library
 * directly, so `archive` is checked without relying on `unarchive`. The failure tests look at the
 * whole parent folder afterwards, because leftovers would lie beside the archive. The last two
 * tests build their archives by hand to feed `unarchive` with input that `archive` wouldn't write.
 */
import { chmod, link, mkdir, readdir, readFile, statfs, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { TextReader, Uint8ArrayReader, Uint8ArrayWriter, ZipReader, ZipWriter } from '@zip.js/zip.js'
import { expect, test } from 'vitest'
import { AllowedPaths, PathRefused } from './allowed_paths.ts'
import { archive } from './archive.ts'
import { smallDisk } from './test_disk.ts'
import { testFolder } from './test_folder.ts'
import { unarchive } from './unarchive.ts'

async function makeTrip() {
  const disk = await testFolder()
  const trip = join(disk, 'trip')
  await mkdir(join(trip, '照片/empty'), { recursive: true })
  await writeFile(join(trip, 'notes.md'), 'sea '.repeat(50_000))
  await writeFile(join(trip, '照片/a b.jpg'), new Uint8Array([1, 2, 3]))
  await chmod(join(trip, 'notes.md'), 0o640)
  // The odd second matters: the basic ZIP time field counts in steps of two seconds, so 04:05:07
  // only comes back if the archive also holds a finer timestamp.
  await utimes(join(trip, 'notes.md'), 0, new Date('2020-02-03T04:05:07Z'))
  const allowed = new AllowedPaths([trip], join(disk, 'db.sqlite'))
  return { disk, trip, path: join(disk, 'trip.zip'), allowed }
}

async function read(path: string, password?: string) {
  const entries = await new ZipReader(new Uint8ArrayReader(await readFile(path)), { password }).getEntries()
  const contents = new Map<string, string>()
  for (const entry of entries) {
    const bytes = entry.directory ? '' : await entry.getData(new Uint8ArrayWriter())
    contents.set(entry.filename, Buffer.from(bytes).toString())
  }
  return { contents, notes: entries.find((entry) => entry.filename === 'notes.md') }
}

test.each([undefined, 'pass wörd'])(
  'an archive with the password %j gives back all that was in the folder',
  async (password) => {
    const { disk, trip, path, allowed } = await makeTrip()
    await archive(trip, path, { allowed, password })

    const { contents, notes } = await read(path, password)
    expect(Object.fromEntries(contents)).toEqual({
      'notes.md': 'sea '.repeat(50_000),
      '照片/': '',
      '照片/a b.jpg': '\u0001\u0002\u0003',
      '照片/empty/': '',
    })
    expect(notes?.lastModDate).toEqual(new Date('2020-02-03T04:05:07Z'))
    expect((notes?.unixMode ?? 0) & 0o777).toBe(0o640)
    // With a password, a `.sealed` file lies here between the two passes. The listing proves that
    // it and the drafts are gone.
    expect(await readdir(disk)).toEqual(['trip', 'trip.zip'])
  },
)

test('a password seals every file in the form that older installations read', async () => {
  const { trip, path, allowed } = await makeTrip()
  await archive(trip, path, { allowed, password: 'right' })

  await expect(read(path, 'wrong')).rejects.toThrow()
  const { notes } = await read(path, 'right')
  // Expected AES header: version AE-1, 256 bits, deflate.
  expect(Buffer.from(notes?.extraFieldAES?.data ?? []).toString('hex')).toBe('01004145030800')
  // The checksum is computed while the file is read and added in the second pass. Without that
  // pass it would be missing here.
  expect(notes?.crc32).toBeGreaterThan(0)
})

test.each([undefined, 'secret'])(
  'a failure is told and leaves the earlier archive (password %j)',
  async (password) => {
    const { disk, trip, path, allowed } = await makeTrip()
    await writeFile(path, 'earlier')
    const options = { allowed, password }
    // Reading the missing folder fails before any path is checked, so the error is ENOENT and not
    // `PathRefused`.
    await expect(archive(join(disk, 'no folder'), path, options)).rejects.toThrow('ENOENT')
    // The open database must not be archived, not even under a hard link.
    await writeFile(join(disk, 'db.sqlite'), '')
    // The new name doesn't resemble the database's, but the link count of 2 forces the comparison
    // of device and inode. `z.jpg` also sorts last, so the refusal comes when the draft already
    // has content.
    await link(join(disk, 'db.sqlite'), join(trip, '照片/z.jpg'))
    await expect(archive(trip, path, options)).rejects.toThrow(PathRefused)
    expect(await readFile(path, 'utf8')).toBe('earlier')
    expect(await readdir(disk)).toEqual(['db.sqlite', 'trip', 'trip.zip'])
  },
)

test('of an archive with names that lead out of the folder, the other files are read', async () => {
  const disk = await testFolder()
  const zip = new ZipWriter(new Uint8ArrayWriter())
  // In `a/../../up.txt` the first two parts cancel out and leave `../up.txt`, so looking at the
  // start of a name isn't enough.
  for (const name of ['../up.txt', '/root.txt', 'a/../../up.txt', 'notes.md']) {
    await zip.add(name, new TextReader('sea'))
  }
  const [path, folder] = [join(disk, 'trip.zip'), join(disk, 'trip')]
  await writeFile(path, await zip.close())
  await unarchive(path, folder)
  expect(await readdir(disk, { recursive: true })).toEqual(['trip', 'trip.zip', 'trip/notes.md'])
})

test('an archive that unfolds to more than the disk can take leaves all its room to others', async ({
  skip,
}) => {
  const zip = new ZipWriter(new Uint8ArrayWriter())
  // These 5,242,880 zero bytes shrink to a few kilobytes, so the archive itself is small.
  await zip.add('notes.md', new Uint8ArrayReader(new Uint8Array(5 << 20)))
  const [path, folder] = [join(await testFolder(), 'trip.zip'), await testFolder()]
  await writeFile(path, await zip.close())
  smallDisk(folder, '1m', skip)
  // Free blocks are counted before unpacking, so that equality afterwards shows that the partial
  // output was removed.
  const { bfree } = await statfs(folder)
  await expect(unarchive(path, folder)).rejects.toMatchObject({ reason: 'errorNoSpace' })
  expect((await statfs(folder)).bfree).toBe(bfree)
})
