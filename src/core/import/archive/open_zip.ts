import { type FileHandle, open } from 'node:fs/promises'
import { type Entry, ZipReader } from '@zip.js/zip.js'
import { FileReader } from '#core/files/archive.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import { type ArchiveContent, isSystemFile, type PackedFile, safeArchivePath } from './archived_file.ts'

/** Its files are read where they lie: nothing is unpacked but what the diary keeps. */
export async function openZip(path: string, signal?: AbortSignal): Promise<ArchiveContent> {
  const source = await open(path)
  try {
    const zip = new ZipReader(new FileReader(source))
    const files: ArchiveContent['files'][number][] = []
    const refused: string[] = []
    const breath = createYield()
    const { size } = await source.stat()
    const startOf = placeFinder(source, size)
    const starts: number[] = []
    for await (const entry of zip.getEntriesGenerator({ filenameValidation: 'tolerant', decodeText })) {
      await breath()
      signal?.throwIfAborted()
      const start = await startOf(entry)
      starts.push(start)
      const way = safeArchivePath(entry.filename)
      if (way === undefined) refused.push(entry.filename)
      if (way === undefined || entry.directory || entry.symlink || isSystemFile(way)) continue
      files.push({ path: way, size: entry.uncompressedSize, packed: packedFile(path, entry, start) })
    }
    return {
      files: size > largestNumber ? countedAnew(files, starts, size) : files,
      refused,
      close: async () => {},
    }
  } finally {
    await source.close()
  }
}

const largestNumber = 2 ** 32

/**
 * Answers where the files of an archive begin, asked in their order. A Mac writes one of many gigabytes as if there were no
 * larger number: every four of them it counts anew.
 */
function placeFinder(source: FileHandle, size: number): (entry: Entry) => Promise<number> {
  let passed = 0
  const isAt = async (place: number, { rawFilename }: Entry) => {
    const header = Buffer.alloc(30 + rawFilename.length)
    await source.read(header, 0, header.length, place)
    return header.readUInt32LE(0) === 0x04034b50 && header.subarray(30).equals(rawFilename)
  }
  return async (entry) => {
    if (size <= largestNumber || entry.zip64) return entry.offset
    for (let place = entry.offset + passed; place < size; place += largestNumber) {
      if (!(await isAt(place, entry))) continue
      passed = place - entry.offset
      return place
    }
    return entry.offset
  }
}

const methods = new Map<number, PackedFile['method']>([
  [0, 'stored'],
  [8, 'deflated'],
])

const packedFile = (archive: string, entry: Entry, start: number): PackedFile => ({
  archive,
  start,
  isInZip: true,
  checksum: entry.crc32,
  method: (!entry.encrypted && methods.get(entry.compressionMethod)) || 'unknown',
  packedSize: entry.compressedSize,
  size: entry.uncompressedSize,
})

/** The sizes of long films have lost their gigabytes, too. How far it is to the next file tells them. */
function countedAnew(
  files: ArchiveContent['files'],
  starts: readonly number[],
  end: number,
): ArchiveContent['files'] {
  const inOrder = starts.toSorted((a, b) => a - b)
  const nextOnes = new Map(inOrder.map((start, index) => [start, inOrder[index + 1] ?? end]))
  const whole = (count: number) => Math.max(0, count) * largestNumber
  return files.map(({ path, packed }) => {
    const room = (nextOnes.get(packed.start) ?? end) - packed.start
    const packedSize = packed.packedSize + whole(Math.floor((room - packed.packedSize) / largestNumber))
    // Nothing becomes much longer by being packed.
    const least = packedSize * 0.999 - 1024
    const size = packed.size + whole(Math.ceil((least - packed.size) / largestNumber))
    return { path, size, packed: { ...packed, packedSize, size } }
  })
}

/** Windows writes Chinese names in its own encoding and doesn't say so. */
function decodeText(bytes: Uint8Array): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}
