import { type FileHandle, open } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'
import { crc32, createInflateRaw } from 'node:zlib'
import { type Entry, ZipReader } from '@zip.js/zip.js'
import { AppException } from '#common/errors/app_exception.ts'
import { FileReader } from '#core/files/archive.ts'
import { newBreath } from '#core/jobs/breath.ts'
import { type Archive, type ArchivedFile, isShadow, measured, type Take, wayWithin } from './archived_file.ts'

/** Its files are read where they lie: nothing is unpacked but what the diary keeps. */
export async function openZip(path: string, signal?: AbortSignal): Promise<Archive> {
  const source = await open(path)
  try {
    const zip = new ZipReader(new FileReader(source))
    const files: ArchivedFile[] = []
    const refused: string[] = []
    const breath = newBreath()
    for await (const entry of zip.getEntriesGenerator({ filenameValidation: 'tolerant', decodeText })) {
      await breath()
      signal?.throwIfAborted()
      const way = wayWithin(entry.filename)
      if (way === undefined) refused.push(entry.filename)
      if (way === undefined || entry.directory || entry.symlink || isShadow(way)) continue
      files.push({ path: way, size: entry.uncompressedSize, read: (take) => readEntry(source, entry, take) })
    }
    return { files, refused, close: () => source.close() }
  } catch (error) {
    await source.close()
    throw error
  }
}

const stored = 0
const deflated = 8
const pieceLength = 1 << 20
/** As much as a header usually takes, with the name of its file. */
const headerLength = 300

/** The library needs a millisecond or two for each file, and people bring fifty thousand photos. */
async function readEntry(source: FileHandle, entry: Entry, take: Take): Promise<void> {
  const { offset, compressedSize, compressionMethod, encrypted, uncompressedSize, crc32: expected } = entry
  if (encrypted || (compressionMethod !== stored && compressionMethod !== deflated)) {
    throw new AppException('A file is packed in a way that the diary does not know', 'errorFileDamaged')
  }
  // Most files come with their header in one go.
  const first = Buffer.allocUnsafe(Math.min(headerLength + compressedSize, pieceLength))
  const { bytesRead } = await source.read(first, 0, first.length, offset)
  if (bytesRead < 30) throw new AppException('An archive ends too early', 'errorFileDamaged')
  const start = 30 + first.readUInt16LE(26) + first.readUInt16LE(28)
  const known = first.subarray(start, Math.min(bytesRead, start + compressedSize))
  const rest = offset + start + known.length
  const packed = piecesOf(source, known, rest, rest + compressedSize - known.length)
  let checksum = 0
  const checked = measured(uncompressedSize, (piece) => {
    checksum = crc32(piece, checksum)
    return take(piece)
  })
  const takeAll = async (content: AsyncIterable<Uint8Array>) => {
    for await (const piece of content) await checked(piece)
  }
  await (compressionMethod === stored ? takeAll(packed) : pipeline(packed, createInflateRaw(), takeAll))
  if (checksum !== expected) throw new AppException('A checksum is wrong', 'errorFileDamaged')
}

async function* piecesOf(
  source: FileHandle,
  first: Uint8Array,
  from: number,
  to: number,
): AsyncIterable<Uint8Array> {
  if (first.length > 0) yield first
  for (let at = from; at < to; ) {
    const length = Math.min(pieceLength, to - at)
    const { buffer, bytesRead } = await source.read(Buffer.allocUnsafe(length), 0, length, at)
    if (bytesRead === 0) throw new AppException('An archive ends too early', 'errorFileDamaged')
    yield buffer.subarray(0, bytesRead)
    at += bytesRead
  }
}

/** Windows writes Chinese names in its own encoding and doesn't say so. */
function decodeText(bytes: Uint8Array): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}
