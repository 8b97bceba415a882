import { mkdir, open } from 'node:fs/promises'
import { dirname, join, resolve, sep } from 'node:path'
import { ZipReader } from '@zip.js/zip.js'
import { ensureFreeSpace } from './free_space.ts'
import { ZipLibraryFileAdapter } from './zip_library_file_adapter.ts'

/**
 * Extracts a ZIP archive into a folder. Skips files whose names would lead out of it. The password is only used for encrypted
 * files. With `isPasswordRequired`, throws if a file isn't encrypted.
 */
export async function unarchive(
  path: string,
  folder: string,
  password?: string,
  isPasswordRequired = false,
): Promise<void> {
  const source = await open(path)
  try {
    const zip = new ZipReader(new ZipLibraryFileAdapter(source), { password, checkSignature: true })
    for (const entry of await zip.getEntries({ filenameValidation: 'tolerant' })) {
      const target = resolve(folder, entry.filename)
      if (entry.directory || !target.startsWith(join(folder, sep))) continue
      if (isPasswordRequired && !entry.encrypted) throw new Error('A file in the archive is not encrypted')
      await mkdir(dirname(target), { recursive: true })
      await ensureFreeSpace(folder, entry.uncompressedSize)
      const file = await open(target, 'w', 0o600)
      try {
        await entry.getData(new WritableStream({ write: (piece) => file.appendFile(piece) }))
      } finally {
        await file.close()
      }
    }
  } finally {
    await source.close()
  }
}
