import { type FileHandle, open } from 'node:fs/promises'
import { type Entry, ZipReader } from '@zip.js/zip.js'
import { ZipLibraryFileAdapter } from '#core/files/zip_library_file_adapter.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import { type ArchiveListing, isSystemFile, type PackedContent, safeArchivePath } from './archived_file.ts'

/** Opens a ZIP archive. Its files are read in place. */
export async function openZip(path: string, signal?: AbortSignal): Promise<ArchiveListing> {
  const source = await open(path)
  try {
    const zip = new ZipReader(new ZipLibraryFileAdapter(source))
    const files: ArchiveListing['files'][number][] = []
    const refused: string[] = []
    const yieldIfNeeded = createYield()
    const { size } = await source.stat()
    const findPosition = createPositionFinder(source, size)
    const starts: number[] = []
    for await (const entry of zip.getEntriesGenerator({ filenameValidation: 'tolerant', decodeText })) {
      await yieldIfNeeded()
      signal?.throwIfAborted()
      const start = await findPosition(entry)
      starts.push(start)
      const safePath = safeArchivePath(entry.filename)
      if (safePath === undefined && !entry.directory) refused.push(entry.filename)
      if (safePath === undefined || entry.directory || entry.symlink || isSystemFile(safePath)) continue
      files.push({ path: safePath, size: entry.uncompressedSize, packed: packedFile(path, entry, start) })
    }
    return {
      files: size > limitOf32Bits ? restoreLargeSizes(files, starts, size) : files,
      refused,
      close: async () => {},
    }
  } finally {
    await source.close()
  }
}

const limitOf32Bits = 2 ** 32

/**
 * Returns a function that finds the position of a file in the archive. It must be called for all files in their order. macOS
 * doesn't use ZIP64 for large archives: it stores only the lower 32 bits of a position.
 */
function createPositionFinder(source: FileHandle, size: number): (entry: Entry) => Promise<number> {
  let addedBytes = 0
  const isHeaderAt = async (position: number, { rawFilename }: Entry) => {
    const header = Buffer.alloc(30 + rawFilename.length)
    await source.read(header, 0, header.length, position)
    return header.readUInt32LE(0) === 0x04034b50 && header.subarray(30).equals(rawFilename)
  }
  return async (entry) => {
    if (size <= limitOf32Bits || entry.zip64) return entry.offset
    for (let position = entry.offset + addedBytes; position < size; position += limitOf32Bits) {
      if (!(await isHeaderAt(position, entry))) continue
      addedBytes = position - entry.offset
      return position
    }
    return entry.offset
  }
}

const methods = new Map<number, PackedContent['method']>([
  [0, 'stored'],
  [8, 'deflated'],
])

const packedFile = (archive: string, entry: Entry, start: number): PackedContent => ({
  archive,
  start,
  isInZip: true,
  checksum: entry.crc32,
  method: (!entry.encrypted && methods.get(entry.compressionMethod)) || 'unknown',
  packedSize: entry.compressedSize,
  size: entry.uncompressedSize,
})

/**
 * Restores the sizes of files over 4 GB, of which macOS also stores only the lower 32 bits. The distance to the next file gives
 * the missing part.
 */
function restoreLargeSizes(
  files: ArchiveListing['files'],
  starts: readonly number[],
  end: number,
): ArchiveListing['files'] {
  const inOrder = starts.toSorted((a, b) => a - b)
  const nextStarts = new Map(inOrder.map((start, index) => [start, inOrder[index + 1] ?? end]))
  const missingBytes = (count: number) => Math.max(0, count) * limitOf32Bits
  return files.map(({ path, packed }) => {
    const distance = (nextStarts.get(packed.start) ?? end) - packed.start
    const packedSize =
      packed.packedSize + missingBytes(Math.floor((distance - packed.packedSize) / limitOf32Bits))
    // Minimum size of the unpacked file in bytes: compression never makes a file much larger than it was.
    const minSize = packedSize * 0.999 - 1024
    const size = packed.size + missingBytes(Math.ceil((minSize - packed.size) / limitOf32Bits))
    return { path, size, packed: { ...packed, packedSize, size } }
  })
}

/** Decodes a file name. Windows writes Chinese names in an encoding of its own, which the archive doesn't mention. */
function decodeText(bytes: Uint8Array): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}
