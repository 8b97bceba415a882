import { createReadStream, type Stats } from 'node:fs'
import { type FileHandle, open, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { Duplex, Readable } from 'node:stream'
import { crc32, createDeflateRaw } from 'node:zlib'
import { configure, Reader, ZipReader, ZipWriter } from '@zip.js/zip.js'
import type { AllowedPaths } from './allowed_paths.ts'
import { writeAtomically } from './atomic_files.ts'

/** Node compresses on threads of its own, so an archive of gigabytes keeps nobody waiting. */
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
 * Writes a ZIP archive of a folder's contents, encrypted with AES-256 when there is a password. The archive appears
 * when it is whole; whatever goes wrong on the way is the caller's to hear.
 */
export async function archive(folder: string, path: string, { allowed, password }: Options): Promise<void> {
  if (!password) {
    await writeAtomically(path, (file) => zipFolder(folder, file, allowed))
    return
  }
  const sealed = `${path}.sealed`
  try {
    const checksums = new Map<string, number>()
    await writeAtomically(sealed, (file) => zipFolder(folder, file, allowed, password, checksums))
    await writeAtomically(path, (file) => addChecksums(sealed, checksums, file))
  } finally {
    await rm(sealed, { force: true })
  }
}

async function zipFolder(
  folder: string,
  file: FileHandle,
  allowed: AllowedPaths,
  password?: string,
  checksums?: Map<string, number>,
): Promise<void> {
  const zip = new ZipWriter(into(file), { level: 1, password, encryptionStrength: 3 })
  for await (const { name, path, stats } of contents(folder, allowed)) {
    const facts = { lastModDate: stats.mtime, unixMode: stats.mode }
    if (stats.isDirectory()) {
      await zip.add(`${name}/`, undefined, { ...facts, directory: true })
      continue
    }
    let checksum = 0
    const content = createReadStream(path).on('data', (piece) => {
      checksum = crc32(piece, checksum)
    })
    await zip.add(name, Readable.toWeb(content) as ReadableStream, { ...facts, uncompressedSize: stats.size })
    checksums?.set(name, checksum)
  }
  await zip.close()
}

/** Everything below a folder, links followed, each named by its way from there. */
async function* contents(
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
    if (stats.isDirectory()) yield* contents(path, allowed, `${name}/`)
  }
}

/**
 * The library leaves the checksums of encrypted files out (the form called AE-2). Other installations were made to
 * read the older form, which has them: the encrypted bytes are taken over as they are, and the checksums added.
 */
async function addChecksums(
  sealed: string,
  checksums: ReadonlyMap<string, number>,
  file: FileHandle,
): Promise<void> {
  const source = await open(sealed)
  try {
    const zip = new ZipWriter(into(file))
    for (const entry of await new ZipReader(new FileReader(source)).getEntries()) {
      const { readable, writable } = new TransformStream()
      const read = entry.directory ? undefined : entry.getData(writable, { passThrough: true })
      const facts = { entry, passThrough: true, crc32: checksums.get(entry.filename) }
      await Promise.all([read, zip.add(entry.filename, entry.directory ? undefined : readable, facts)])
    }
    await zip.close()
  } finally {
    await source.close()
  }
}

/** Lets the archive library read a file piece by piece. */
export class FileReader extends Reader<FileHandle> {
  readonly #file: FileHandle

  constructor(file: FileHandle) {
    super(file)
    this.#file = file
  }

  override async init(): Promise<void> {
    this.size = (await this.#file.stat()).size
  }

  override async readUint8Array(position: number, length: number): Promise<Uint8Array> {
    const { buffer, bytesRead } = await this.#file.read(Buffer.alloc(length), 0, length, position)
    return buffer.subarray(0, bytesRead)
  }
}

function into(file: FileHandle): WritableStream<Uint8Array> {
  return new WritableStream({ write: (piece) => file.appendFile(piece) })
}
