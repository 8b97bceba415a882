import { createReadStream, type Stats } from 'node:fs'
import { type FileHandle, open, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { Duplex, Readable } from 'node:stream'
import { crc32, createDeflateRaw } from 'node:zlib'
import { configure, ZipReader, ZipWriter } from '@zip.js/zip.js'
import type { AllowedPaths } from './allowed_paths.ts'
import { writeAtomically } from './atomic_files.ts'
import { ZipLibraryFileAdapter } from './zip_library_file_adapter.ts'

/** Makes the ZIP library compress with Node.js, which uses threads of its own. So a large archive doesn't block the process. */
class Deflate {
  constructor(_format: string, { level }: { level?: number } = {}) {
    // biome-ignore lint/correctness/noConstructorReturn: the archive library wants a class, Node has the stream
    return Duplex.toWeb(createDeflateRaw({ level }))
  }
}
configure({ CompressionStreamFallback: Deflate as never })

interface Options {
  readonly allowed: AllowedPaths
  readonly password?: string
}

/**
 * Writes the contents of a folder into a ZIP archive, with AES-256 if there is a password. The archive appears under its name
 * only when it is complete.
 */
export async function archive(folder: string, path: string, { allowed, password }: Options): Promise<void> {
  if (!password) {
    await writeAtomically(path, (file) => zipFolder(folder, file, allowed))
    return
  }
  const encryptedPath = `${path}.sealed`
  try {
    const checksums = new Map<string, number>()
    await writeAtomically(encryptedPath, (file) => zipFolder(folder, file, allowed, password, checksums))
    await writeAtomically(path, (file) => addChecksums(encryptedPath, checksums, file))
  } finally {
    await rm(encryptedPath, { force: true })
  }
}

async function zipFolder(
  folder: string,
  file: FileHandle,
  allowed: AllowedPaths,
  password?: string,
  checksums?: Map<string, number>,
): Promise<void> {
  const zip = new ZipWriter(writableStreamTo(file), { level: 1, password, encryptionStrength: 3 })
  for await (const { name, path, stats } of listContents(folder, allowed)) {
    const attributes = { lastModDate: stats.mtime, unixMode: stats.mode }
    if (stats.isDirectory()) {
      await zip.add(`${name}/`, undefined, { ...attributes, directory: true })
      continue
    }
    let checksum = 0
    const content = createReadStream(path).on('data', (piece) => {
      checksum = crc32(piece, checksum)
    })
    await zip.add(name, Readable.toWeb(content) as ReadableStream, {
      ...attributes,
      uncompressedSize: stats.size,
    })
    checksums?.set(name, checksum)
  }
  await zip.close()
}

/** Yields all files and folders within a folder, with paths relative to it. Follows symbolic links. */
async function* listContents(
  folder: string,
  allowed: AllowedPaths,
  prefix = '',
): AsyncIterable<{ name: string; path: string; stats: Stats }> {
  for (const child of (await readdir(folder)).sort()) {
    const path = join(folder, child)
    const name = prefix + child
    const real = await allowed.resolve(path)
    const stats = await stat(real)
    if (stats.isFile() || stats.isDirectory()) yield { name, path: real, stats }
    if (stats.isDirectory()) yield* listContents(path, allowed, `${name}/`)
  }
}

/**
 * Adds a checksum to each encrypted file. The ZIP library writes the AE-2 format without checksums, but other installations of
 * the diary can only read AE-1, which has them. The encrypted data is copied unchanged.
 */
async function addChecksums(
  encryptedPath: string,
  checksums: ReadonlyMap<string, number>,
  file: FileHandle,
): Promise<void> {
  const source = await open(encryptedPath)
  try {
    const zip = new ZipWriter(writableStreamTo(file))
    for (const entry of await new ZipReader(new ZipLibraryFileAdapter(source)).getEntries()) {
      const { readable, writable } = new TransformStream()
      const read = entry.directory ? undefined : entry.getData(writable, { passThrough: true })
      const attributes = { entry, passThrough: true, crc32: checksums.get(entry.filename) }
      await Promise.all([read, zip.add(entry.filename, entry.directory ? undefined : readable, attributes)])
    }
    await zip.close()
  } finally {
    await source.close()
  }
}

function writableStreamTo(file: FileHandle): WritableStream<Uint8Array> {
  return new WritableStream({ write: (piece) => file.appendFile(piece) })
}
