/*
 * Writes an archive with `ZipWriter` to a test folder and checks it with the project's own reader,
 * with zip.js and with the `unzip` program. Both runs start with one compressed text and one
 * streamed file. The second run adds 70,000 stored files, because more than 65,535 entries no
 * longer fit the 16-bit count and need the Zip64 records.
 */
import { spawnSync } from 'node:child_process'
import { openAsBlob } from 'node:fs'
import { join } from 'node:path'
import { BlobReader, ZipReader } from '@zip.js/zip.js'
import { expect, test } from 'vitest'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { readArchivedText } from '#core/import/archive/archived_file.ts'
import { openArchive } from '#core/import/archive/open_archive.ts'
import { ZipWriter } from './zip_writer.ts'

async function* pieces(...texts: string[]) {
  for (const text of texts) yield Buffer.from(text)
}

test.each([0, 70_000])(
  'writes an archive that other programs can read, with %i more files',
  async (count) => {
    const path = join(await testFolder(), 'a.zip')
    const time = new Date(2024, 2, 5, 9, 30)
    await writeAtomically(path, async (file) => {
      const zip = new ZipWriter(file)
      await zip.addText('日记 1.md', 'sea '.repeat(1000), time)
      // The size must equal the total length of the pieces, here 2 + 2 = 4, or `addStream` throws.
      await zip.addStream('data/media/a.mp4', pieces('fi', 'lm'), 4, time)
      for (let n = 0; n < count; n++) await zip.addStored(`data/media/${n}`, Buffer.from(String(n)), time)
      await zip.end()
    })
    const { files, close } = await openArchive(path, '')
    expect(files).toHaveLength(count + 2)
    expect(
      await Promise.all([files[0], files[1], files.at(-1)].map((file) => file && readArchivedText(file))),
    ).toEqual([...['sea '.repeat(1000), 'film'], count ? String(count - 1) : 'film'])
    await close()
    const listed = await new ZipReader(new BlobReader(await openAsBlob(path))).getEntries()
    // Parents come before their subfolders, and each folder is listed once, however many files it
    // holds.
    expect(listed.filter(({ directory }) => directory).map(({ filename }) => filename)).toEqual([
      'data/',
      'data/media/',
    ])
    const { status, error } = spawnSync('unzip', ['-tq', path])
    // `error` is set if `unzip` couldn't be started, for example because it isn't installed. This
    // check is then skipped.
    if (!error) expect(status).toBe(0)
  },
)
